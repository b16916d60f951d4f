// Scroll views, and lists that reuse their rows.
public static partial class Kit
{
    private const float ScrollbarWidth = 16;

    /// <summary>
    /// A window onto the view's content, with an eased wheel, edges that fade where there is more, and a bar that can be dragged.
    /// The bar takes 16 units on the right, or at the bottom of a horizontal view, and hides while everything fits.
    /// </summary>
    public static SceneObject Scroll(string name, RectPlacement rect, ScrollView view, bool hasBar = true)
    {
        const float wheelStep = 110;
        const float wheelSeconds = 0.06f;
        view.WheelStep = wheelStep;
        view.WheelSeconds = wheelSeconds;

        var barSpace = hasBar ? ScrollbarWidth : 0;
        var mask = new RectMask();
        view.Viewport = new SceneObject("Viewport")
        {
            Rect = view.IsVertical ? Rects.Fill(0, 0, barSpace, 0) : Rects.Fill(0, 0, 0, barSpace),
            Components = [mask],
            Children = [view.Content],
        };
        return new(name)
        {
            Rect = rect,
            Components = [new UIEmptyImage(), view, new ScrollFade { View = view, Mask = mask }],
            Children = hasBar ? [view.Viewport, Scrollbar(view)] : [view.Viewport],
        };
    }

    /// <summary>A scrolling list or grid that builds only the cells in view.</summary>
    public static SceneObject List<TCell>(string name, RectPlacement rect, RecyclingList<TCell> list)
        where TCell : Component
    {
        var scroll = Scroll(name, rect, list.View);
        scroll.Add(list);
        return scroll;
    }

    private static SceneObject Scrollbar(ScrollView view)
    {
        var thumbImage = Sliced("thumb");
        thumbImage.ScalesBordersWithHeight = false;
        var thumb = new SceneObject("Thumb") { Rect = Rects.Fill(), Components = [thumbImage] };
        var groove = new CoverImage { CornerRadius = 3, Color = new Color(0, 0, 0, 0.6f) };
        var track = new SceneObject("Track")
        {
            Rect = Rects.Center(ScrollbarWidth, 0),
            Children = [new("Groove") { Rect = Rects.Fill(5, 2, 5, 2), Components = [groove] }, thumb],
        };
        return new("Scrollbar")
        {
            Rect = view.IsVertical ? Rects.Right(ScrollbarWidth) : Rects.Bottom(ScrollbarWidth),
            Components =
            [
                new UIEmptyImage(),
                new CanvasGroup { Alpha = 0 },
                new Scrollbar
                {
                    View = view,
                    Track = track,
                    Thumb = thumb,
                    Colors = null,
                },
                new PointerResponse { Body = thumb, PressDepth = 0 },
            ],
            Children = [track],
        };
    }
}
