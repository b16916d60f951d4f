using static BoardParts;

/// <summary>For three players and more: says how many rows are out of sight, and pages through them by wheel or button.</summary>
public sealed class SeatPager(SnapScroller scroller) : Component, IScroll
{
    private const int RowsInView = 2;
    private const float PageSeconds = 0.25f;

    private readonly Label above = new();
    private readonly Label below = new();
    private SceneObject upButton = null!;
    private SceneObject downButton = null!;
    private (int Above, int Below) shownCounts = (-1, -1);
    private Routine? paging;

    private int FirstRowInView => (int)MathF.Round(-scroller.currentScrollPosition / SeatRow.Height);

    /// <summary>Declares the two buttons, to be placed on an area of the reference height.</summary>
    public SceneObject[] BuildButtons()
    {
        upButton = PageButton("arrow-up", InTopRight(84, 3, 112, 40), above, rows: 1);
        downButton = PageButton("arrow-down", InTopRight(84, 458, 112, 40), below, rows: -1);
        return [upButton, downButton];
    }

    public void OnScroll(PointerEvent pointer) => Page(Math.Sign(pointer.Scrolling.Y));

    public void Page(int rows)
    {
        if (!scroller.Interactable)
            return;

        var from = scroller.currentScrollPosition;
        var to = -Math.Clamp(FirstRowInView + rows, 0, scroller.m_maxchunks - RowsInView) * SeatRow.Height;
        paging?.Stop();
        paging = Run(Tween.Over(PageSeconds, t => scroller.UpdatePosition(float.Lerp(from, to, Ease.Out.At(t)))));
    }

    protected override void OnLateUpdate()
    {
        var counts = (Above: (int)scroller.m_maxchunks - RowsInView - FirstRowInView, Below: FirstRowInView);
        if (counts == shownCounts)
            return;

        shownCounts = counts;
        above.Text = $"{counts.Above} more";
        below.Text = $"{counts.Below} more";
        upButton.IsActive = counts.Above > 0;
        downButton.IsActive = counts.Below > 0;
    }

    private SceneObject PageButton(string icon, RectPlacement rect, Label label, int rows)
    {
        var body = Kit.Plate(
            "pill",
            Rects.Fill(),
            Kit.Icon(icon, Rects.At(0, 0.5f, 24, 24, x: 12)),
            Kit.Text(label, Rects.Fill(36, 0, 10, 0))
        );
        return Kit.Pressable(icon, rect, new Button { OnClick = () => Page(rows) }, body).Hidden();
    }
}
