using System.Numerics;
using static Engine.UI.Rects;

namespace Canvases;

/// <summary>
/// The stage caches between frames. After any change to a tree, its frame must equal one that is built from scratch.
/// </summary>
public class RandomTreeTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void ACachedFrameEqualsARebuiltOneAfterRandomChanges(int seed)
    {
        using var page = new Page();
        page.World.Get<SortingLayers>().Set("Back", "Default", "Front");
#pragma warning disable RS0030 // The test seeds a generator of its own.
        var random = new Random(seed);
#pragma warning restore RS0030
        var all = new List<SceneObject> { page.Root };
        for (var i = 0; i < 15; i++)
            Grow();
        var what = new List<string>();
        for (var step = 0; step < 2000; step++)
        {
            what.Add(Change(Pick(), random.Next(60)));
            page.Step();
            if (step % 20 != 0)
                continue;
            var kept = page.Renderer.Quads();
            page.World.Add(new SceneObject("Makes the stage gather")).DestroyNow();
            page.Step();
            page.Renderer.Quads().ShouldBe(kept, string.Join(", ", what));
            what.Clear();
        }

        SceneObject Pick() => all[random.Next(all.Count)];

        void Grow()
        {
            var it = new SceneObject($"{all.Count}") { Rect = At(0, 0, 10, 10, all.Count) };
            if (random.Next(4) > 0)
                it.Add(new Image());
            if (random.Next(8) == 0)
                it.Add(new CanvasGroup());
            if (random.Next(8) == 0)
                it.Add(new RectMask { Margin = 100 });
            if (random.Next(8) == 0)
                it.Add(new Engine.UI.Canvas());
            Pick().Add(it);
            all.Add(it);
        }

        // Structural changes are rare, because each one discards the cache under test.
        string Change(SceneObject it, int kind)
        {
            switch (kind)
            {
                case > 20 when it.Parent is not null:
                    it.IsActive = !it.IsActive;
                    return $"switch {it}";
                case 4 when it.Parent is not null:
                    it.SiblingIndex = random.Next(5);
                    return $"place {it}";
                case 5 when it.Parent is not null && Pick() is var parent && !IsWithin(parent, it):
                    it.Parent = parent;
                    return $"move {it} to {parent}";
                case 6 when all.Count > 12 && it.Parent is not null:
                    it.DestroyNow();
                    all.RemoveAll(gone => gone.IsDestroyed);
                    return $"destroy {it}";
                case 7:
                    Grow();
                    return "grow";
                case 8 when it.Get<Engine.UI.Canvas>() is { IsRoot: false } canvas:
                    (canvas.HasOwnOrder, canvas.Order, canvas.SortingLayer) = (
                        random.Next(3) > 0,
                        random.Next(-2, 3),
                        random.Next(2) == 0 ? "Back" : "Front"
                    );
                    return $"order {it}";
                case > 8 and < 15 when it.Components.Count > 0 && it.Parent is not null:
                    var component = it.Components[random.Next(it.Components.Count)];
                    component.IsEnabled = !component.IsEnabled;
                    return $"switch {component.GetType().Name} of {it}";
                default:
                    it.Rect.AnchoredPosition += new Vector2(random.Next(-3, 4), 0);
                    return $"push {it}";
            }
        }

        static bool IsWithin(SceneObject it, SceneObject around) => it == around || (it.Parent is { } parent && IsWithin(parent, around));
    }
}
