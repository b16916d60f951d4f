using static BoardParts;

/// <summary>The names of the developers' scenes, and the plain buttons that they share.</summary>
public static class TestScenes
{
    public const string CardBenchmark = "CardBenchmark";
    public const string Effects = "EffectsTest";
    public const string Dissolve = "DissolveTest";

    private const float RowHeight = 28;
    private const float Padding = 4;

    /// <summary>Lets the current world load the scenes by their names. A name that is declared already keeps its scene.</summary>
    public static void Register()
    {
        Declare(CardBenchmark, static () => CardRenderBenchmark.Build(onClose: null));
        Declare(Effects, EffectsTestScene.Build);
        Declare(Dissolve, DissolveTestScene.Build);

        static void Declare(string name, Func<SceneObject> build)
        {
            if (!World.Current.Scenes.IsDeclared(name))
                World.Current.Scenes.Declare(name, () => [build()]);
        }
    }

    /// <summary>
    /// A dark plate of small buttons, filled row by row. It takes the width of <paramref name="rect"/> and sets its height.
    /// </summary>
    public static SceneObject ButtonGrid(string name, RectPlacement rect, int columns, IReadOnlyList<(string Text, Action Press)> buttons)
    {
        var rows = (buttons.Count + columns - 1) / columns;
        var width = (rect.SizeDelta.X - 2 * Padding) / columns;
        rect.SizeDelta = rect.SizeDelta with { Y = rows * RowHeight + 2 * Padding };

        var grid = Place(name, rect, new Image { Color = Palette.Panel });
        foreach (var (index, (text, press)) in buttons.Index())
        {
            var (row, column) = Math.DivRem(index, columns);
            var place = Rects.FromTopLeft(Padding + column * width, Padding + row * RowHeight, width, RowHeight);
            var body = Place("Plate", Rects.Fill(1.5f), new Image { Color = new Color(0.24f, 0.19f, 0.38f) });
            body.Add(Kit.Text(text, Rects.Fill(3, 0, 3, 0), size: 14));
            grid.Add(Kit.Pressable(text, place, new Button { OnClick = press }, body));
        }
        return grid;
    }
}
