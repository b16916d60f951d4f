/*
 * Builds a table of cards and drives a world through many steps, printing median times and the
 * memory allocated per frame. Card creates the scene objects and also files their changing parts
 * in arrays, through which Change reaches them. MedianTime runs any such action repeatedly and
 * sorts the measured times in an array shared by its calls, so the calls must follow one another.
 * The replacement of cards is measured last, since it alters the table that the other figures are
 * about.
 */
using System.Numerics;

/// <summary>
/// Measures a frame of the UI engine up to the finished draw list, without a window. Of 3,000 elements in 500 small
/// cards, 100 move, 100 change colour and 100 change their text in each frame.
/// </summary>
internal static class UiBenchmark
{
    private const int Cards = 500;
    private const int ChangingOfEach = 100;
    private const int WarmFrames = 300;
    private const int Frames = 2000;

    public static void Run()
    {
        using var world = new World(randomSeed: 1);
        using var scope = world.Enter();
        world.Get<Screen>().Renderer = new RecordingRenderer();
        // Log text goes to the error stream, which keeps the figures on standard output apart.
        world.Log.Written += (_, text, _) => Console.Error.WriteLine(text);

        var stones = new PixelTexture(256, 256);
        var frame = new Sprite(stones, new Rect(0, 0, 64, 64)) { Border = 12 };
        var pictures = new Image[Cards];
        var gems = new Image[Cards];
        var numbers = new Label[Cards];
        world.Add(new SceneObject("Table") { Components = [new Canvas()], Children = [.. Enumerable.Range(0, Cards).Select(Card)] });
        var clock = new Clock(runsByItself: true);
        var times = new double[Frames];
        // The texts are made beforehand, so that formatting numbers does not add to the bytes
        // counted per frame.
        var counts = Enumerable.Range(0, 100).Select(count => count.ToString()).ToArray();

        for (var i = 0; i < WarmFrames; i++)
            Change(i);
        // The counter covers this thread alone, and reading it after the warm frames leaves out
        // what they allocate.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            Change(i);
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Console.WriteLine($"frame_us: {MedianTime(Change):F0}");
        // Rounded up, so that even a single byte over all frames prints 1 and not 0.
        Console.WriteLine($"bytes_per_frame: {Math.Ceiling(allocated / (double)Frames)}");
        Console.WriteLine($"still_frame_us: {MedianTime(_ => world.Step(1 / 60.0)):F0}");
        Console.WriteLine($"draw_commands: {Stage.Of(world).DrawList.Commands.Length}");
        var table = world.Scenes.Active.Roots[0];
        Console.WriteLine(
            $"new_card_us: {MedianTime(i => { table.Children[i % Cards].DestroyNow(); table.Add(Card(i % Cards)); world.Step(1 / 60.0); }):F0}"
        );

        void Change(int step)
        {
            for (var i = 0; i < ChangingOfEach; i++)
            {
                // Steps of 5 reach 100 different cards, as 99 * 5 is below 500. In consecutive
                // steps a card's turn comes again after 5, with a new position, colour and text,
                // so no assignment repeats the old value. At step 7 the cards are 7, 12 and so on
                // up to 497, then 2.
                pictures[(step + i * 5) % Cards].Rect.AnchoredPosition = new Vector2(step % 7, i % 5);
                gems[(step + i * 5) % Cards].Color = new Color(1, 1, step % 11 / 10f);
                numbers[(step + i * 5) % Cards].Text = counts[(step + i) % 100];
            }
            world.Step(1 / 60.0);
        }

        double MedianTime(Action<int> frame)
        {
            for (var i = 0; i < Frames; i++)
            {
                var begin = clock.RealTime;
                frame(i);
                times[i] = clock.RealTime - begin;
            }
            Array.Sort(times);
            // The clock counts in seconds, so the factor gives microseconds. After sorting, the
            // middle entry is hardly moved by a few slow frames.
            return times[Frames / 2] * 1e6;
        }

        // Lays the cards out in rows of 25: card 27 is in column 2 of row 1, at 2 * 50 + 15 = 115
        // across and 35 + 10 = 45 in the other direction.
        SceneObject Card(int i) =>
            new("Card")
            {
                Rect = Rects.At(0, 0, 46, 34, i % 25 * 50 + 15, i / 25 * 35 + 10),
                Components = [new Image(frame) { Style = ImageStyle.Sliced }],
                Children =
                [
                    new("Picture")
                    {
                        Rect = Rects.At(0, 1, 24, 24, 2, -2),
                        Components = [pictures[i] = new Image(new Sprite(stones, new Rect(64, 0, 24, 24)))],
                    },
                    new("Gem")
                    {
                        Rect = Rects.At(1, 1, 10, 10),
                        Components = [gems[i] = new Image(new Sprite(stones, new Rect(128, 0, 24, 24)))],
                    },
                    new("Name") { Rect = Rects.Bottom(8), Components = [new Label("Kilnmaw") { Size = 8 }] },
                    new("Number")
                    {
                        Rect = Rects.Right(18),
                        Components = [numbers[i] = new Label("0") { Size = 12, Alignment = TextAlignment.MiddleCenter }],
                    },
                    new("Order") { Rect = Rects.Top(8), Components = [new Label("<b>Fire</b>") { Size = 7 }] },
                ],
            };
    }
}
