using System.Numerics;

/// <summary>Short notices that drop in below the top bar, one after the other. They never take the pointer.</summary>
public sealed class Toasts : Component
{
    public const float HoldSeconds = 2.8f;

    private const float SlideSeconds = 0.25f;
    private const float Height = 58;
    private const float MaxTextWidth = 640;

    /// <summary>The first entry is the one on show.</summary>
    private readonly Queue<(string Text, string? Icon)> queue = [];

    /// <summary>Queues a notice, unless the same one is already on show or waiting.</summary>
    /// <param name="text">Plain text, one line.</param>
    /// <param name="icon">The name of a sprite.</param>
    public static void Show(string text, string? icon = null)
    {
        var toasts = UIRoot.Instance.SharedCanvas(UILayers.Toast).GetOrAdd<Toasts>();
        if (toasts.queue.Contains((text, icon)))
            return;

        toasts.queue.Enqueue((text, icon));
        if (toasts.queue.Count == 1)
            toasts.Run(toasts.ShowQueued());
    }

    private IEnumerator<Wait?> ShowQueued()
    {
        while (queue.TryPeek(out var notice))
        {
            var toast = Add(notice.Text, notice.Icon);
            yield return Run(Slide(toast, isEntering: true));
            yield return Wait.RealSeconds(HoldSeconds);
            yield return Run(Slide(toast, isEntering: false));
            toast.Destroy();
            queue.Dequeue();
        }
    }

    private SceneObject Add(string text, string? icon)
    {
        const float padding = 24;
        var left = icon is null ? padding : 62;
        var label = new Label(text) { Wraps = false };
        var toast = new SceneObject("Toast")
        {
            Rect = Rects.At(0.5f, 1, 0, Height),
            Components = [new CanvasGroup { Alpha = 0, BlocksPointer = false }],
            Children =
            [
                Kit.Shadow(Rects.Fill(-10, -4, -10, -16)),
                Kit.Plate("tooltip", Rects.Fill()),
                Kit.Text(label, Rects.Fill(left, 0, padding, 0), 20),
            ],
        };
        if (icon is not null)
            toast.Add(Kit.Icon(icon, Rects.At(0, 0.5f, 34, 34, x: 18)));
        Object.Add(toast);
        toast.Rect.Width = left + Math.Min(label.PreferredWidth, MaxTextWidth) + padding;
        return toast;
    }

    private IEnumerator<Wait?> Slide(SceneObject toast, bool isEntering)
    {
        for (var time = 0f; time < 1; )
        {
            time += Clock.UnscaledStep / SlideSeconds;
            var shown = Ease.Out.At(isEntering ? time : 1 - time);
            toast.Get<CanvasGroup>()!.Alpha = shown;
            toast.Rect.AnchoredPosition = new Vector2(0, -ScreenFrame.TopBarHeight - float.Lerp(-20, 12, shown));
            yield return null;
        }
    }
}
