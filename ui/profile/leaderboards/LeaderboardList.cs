using System.Numerics;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>The scrolling rows of a leaderboard. It keeps its row objects for the next board.</summary>
internal sealed class LeaderboardList : Component
{
    private const float Gap = 6;
    private const float Padding = 8;
    private const float SeparatorHeight = 24;
    private const float SlideSeconds = 0.2f;
    private const float SlideIntervalSeconds = 0.03f;

    /// <summary>Later rows start out of view, and do not slide in.</summary>
    private const int SlidingRows = 12;

    private readonly List<UILeaderboardEntry> entries = [];
    private readonly SceneObject rankJumpSeparator = Kit.Icon("divider", At(0.5f, 1, 360, SeparatorHeight));
    private readonly ScrollView view = new() { Content = new SceneObject("Rows") { Rect = Top(0) } };
    private Routine? slide;

    public SceneObject Build(RectPlacement rect)
    {
        view.Content.Add(rankJumpSeparator);
        var list = Kit.Scroll("Ranks", rect, view);
        list.Add(this);
        return list;
    }

    public void Show(IReadOnlyList<LeaderboardRow> rows, DisplayName? ownName)
    {
        slide?.Stop();
        rankJumpSeparator.IsActive = false;
        while (entries.Count < rows.Count)
            entries.Add(view.Content.Add(new UILeaderboardEntry().Build()).Get<UILeaderboardEntry>()!);
        foreach (var (index, entry) in entries.Index())
            entry.Object.IsActive = index < rows.Count;

        var tops = new float[rows.Count];
        var top = Padding;
        foreach (var (index, row) in rows.Index())
        {
            if (row.FollowsGap)
            {
                rankJumpSeparator.IsActive = true;
                rankJumpSeparator.Rect.AnchoredPosition = new Vector2(0, Gap / 2 - top);
                top += SeparatorHeight;
            }
            entries[index].Show(row, isOwn: ownName is not null && row.Entry.DisplayName == ownName);
            entries[index].Place(top, arrival: 1);
            tops[index] = top;
            top += entries[index].Rect.Height + Gap;
        }
        view.Content.Rect.Height = top - Gap + Padding;
        ScreenParts.ScrollTo(view, 0);
        if (rows.Count > 0)
            slide = Run(SlideIn(tops));
    }

    private IEnumerator<Wait?> SlideIn(float[] tops)
    {
        const float seconds = SlideSeconds + SlidingRows * SlideIntervalSeconds;
        return Tween.Over(
            seconds,
            t =>
            {
                for (var index = 0; index < Math.Min(tops.Length, SlidingRows); index++)
                {
                    var arrival = Math.Clamp((t * seconds - index * SlideIntervalSeconds) / SlideSeconds, 0, 1);
                    entries[index].Place(tops[index], Ease.Out.At(arrival));
                }
            }
        );
    }
}
