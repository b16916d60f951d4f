// Columns and rows: they place their children, and grow with them.
public static partial class Kit
{
    /// <summary>
    /// Places its children one below the other, without a gap for those that are inactive. It is as high as they need.
    /// </summary>
    /// <param name="rect">The height of this rectangle is replaced. Its pivot stays in place.</param>
    /// <param name="children">Each has a fixed height, and is placed across by its own rectangle, such as <c>Top(60)</c>.</param>
    public static SceneObject Column(RectPlacement rect, float gap, params SceneObject[] children) =>
        new SceneObject("Column") { Rect = rect, Children = children }.AsColumn(gap);

    /// <summary>
    /// Places its children side by side, without a gap for those that are inactive. It is as wide as they need; if a
    /// <see cref="LayoutElement"/> makes it wider, they are centred.
    /// </summary>
    /// <param name="rect">The width of this rectangle is replaced. Its pivot stays in place.</param>
    /// <param name="children">Each has a fixed width, and is placed across by its own rectangle, such as <c>Left(60)</c>.</param>
    public static SceneObject Row(RectPlacement rect, float gap, params SceneObject[] children) =>
        new("Row")
        {
            Rect = rect,
            Components =
            [
                new HorizontalGroup
                {
                    Spacing = gap,
                    Alignment = TextAlignment.MiddleCenter,
                    SetsWidth = false,
                    ArrangesAcross = false,
                },
                new SizeFitter { Width = Fit.Preferred },
            ],
            Children = children,
        };

    /// <summary>Makes any object, such as a panel, a <see cref="Column"/> of its children. Returns the object.</summary>
    /// <param name="top">The distance of the first child from the upper edge.</param>
    /// <param name="bottom">The distance of the last child from the lower edge.</param>
    public static SceneObject AsColumn(this SceneObject element, float gap = 0, float top = 0, float bottom = 0)
    {
        element.Add(
            new VerticalGroup
            {
                Spacing = gap,
                Padding = new Edges(0, top, 0, bottom),
                Alignment = TextAlignment.MiddleCenter,
                SetsHeight = false,
                ArrangesAcross = false,
            }
        );
        element.Add(new SizeFitter { Height = Fit.Preferred });
        return element;
    }
}
