using System.Numerics;

/// <summary>Shows a short text near its object once the mouse has rested on it. Add it with <see cref="Kit.WithTooltip"/>.</summary>
public sealed class Tooltip : Component, IPointerEnter, IPointerExit
{
    public const float DelaySeconds = 0.45f;

    private const float FadeSeconds = 0.1f;
    private const float MaxTextWidth = 300;
    private const float Gap = 6;

    private static readonly Vector2 Padding = new(18, 13);

    private Routine? showing;

    /// <summary>Plain text. Empty shows no tooltip.</summary>
    public string Text { get; set; } = "";

    public void OnPointerEnter(PointerEvent pointer)
    {
        showing?.Stop();
        if (pointer.Pointer == Input.Mouse)
            showing = Run(Show());
    }

    public void OnPointerExit(PointerEvent pointer) => showing?.Stop();

    protected override void OnDisabled() => showing?.Stop();

    private IEnumerator<Wait?> Show()
    {
        var input = World.Get<Input>();

        // After a press, the player looks at what it has opened. That can bring this object under a mouse that has not moved.
        yield return Wait.Until(() => !input.IsRestingAfterPress);
        yield return Wait.RealSeconds(DelaySeconds);
        if (Text.Length == 0 || input.IsRestingAfterPress)
            yield break;

        var label = new Label(Text) { Balances = true };
        var group = new CanvasGroup { Alpha = 0, BlocksPointer = false };
        var view = Kit.Plate("tooltip", Rects.Center(MaxTextWidth, 0), Kit.Text(label, Rects.Center(MaxTextWidth, 0), 17));
        view.Add(group);
        var canvas = UIRoot.Instance.SharedCanvas(UILayers.Tooltip);
        canvas.Add(view);
        try
        {
            label.Rect.Width = Math.Min(label.PreferredWidth, MaxTextWidth);
            label.Rect.Height = label.PreferredHeight;
            view.Rect.Size = label.Rect.Size + 2 * Padding;
            while (!input.IsRestingAfterPress)
            {
                group.Alpha = Math.Min(1, group.Alpha + Clock.UnscaledStep / FadeSeconds);
                Place(view.Rect, canvas.Rect);
                yield return null;
            }
        }
        finally
        {
            if (view != null)
                view.Destroy();
        }
    }

    /// <summary>Centres the view above this object, or below it where there is no room, and keeps it inside the window.</summary>
    private void Place(RectPlacement view, RectPlacement canvas)
    {
        var target = UIHelpers.GetWorldRect(this.Rect);
        var top = canvas.PointToLocal(new Vector3(target.Center.X, target.YMax, 0));
        var bottom = canvas.PointToLocal(new Vector3(target.Center.X, target.YMin, 0));
        var offset = Gap + view.Height / 2;
        var fitsAbove = top.Y + Gap + view.Height <= canvas.Local.YMax;
        view.AnchoredPosition = new Vector2(top.X, fitsAbove ? top.Y + offset : bottom.Y - offset);
        UIHelpers.ClampPosToParent(view);
    }
}
