using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>
/// Shows what a ranked match has changed: a bar or a series of games, and then the new rank. This file holds layout and playback.
/// </summary>
public sealed partial class ClientRankedProgressUI : ClientUIFullScreenSequence, IRegisteredUI
{
    private readonly ResultBanner banner = new();
    private readonly LeagueShield shield = new();
    private readonly Label levelText = new();
    private readonly Label leagueAndBracketText = new();
    private readonly Label divisionText = new();
    private readonly SeriesMarkers matchCounters = new();
    private readonly SceneObject progressBarTop = Kit.Plate("bar-gold", Fill());
    private readonly SceneObject progressBarIncrease = Kit.Plate("bar-green", Fill());
    private readonly SceneObject progressBarDecrease = Kit.Plate("bar-red", Fill());
    private readonly List<AnimatableElement> queuedAnimations = [];
    private SceneObject progressBarUi = null!;
    private Animator animator = null!;

    public MatchEndDigest matchEndDigest { get; set; } = new();

    public SceneObject Build()
    {
        progressBarTop.Add(Kit.Icon("fuse-spark", At(1, 0.5f, 84, 84, x: 40)));
        var groove = new SceneObject("Groove") { Rect = Fill(5), Children = [progressBarIncrease, progressBarDecrease, progressBarTop] };
        progressBarUi = Kit.Plate("bar-track", FromTopLeft(204, 112, 540, 32), groove);
        var panel = Kit.Plate(
            "panel",
            Around(640, 502, 780, 172),
            shield.Build(102, 76, width: 126),
            Kit.Gilt(leagueAndBracketText, FromTopLeft(206, 14, 540, 58), 48, TextAlignment.MiddleLeft),
            Kit.Name(divisionText, FromTopLeft(206, 66, 544, 34), 26),
            progressBarUi,
            matchCounters.Build(Around(474, 130, 0, 0), markerSize: 54)
        );
        var panelGroup = panel.Add(new CanvasGroup());
        var level = Kit.Plate("pill", Around(640, 386, 140, 40), Kit.Name(levelText, Fill(10, 0, 10, 4), 24, TextAlignment.MiddleCenter));
        var show = new Clip("Show")
        {
            Tracks =
            [
                Fade(panelGroup, (0, 0), (0.6f, 0), (0.85f, 1)),
                Move(panel.Rect, (0.6f, new(640, -580)), (0.95f, new(640, -502), Ease.Out)),
                AwardStage.Pop(level, 0.7f),
            ],
            Events = [(ResultBanner.LandSeconds, banner.Celebrate)],
        };
        var stage = AwardStage.Create("Ranked progress", new CanvasGroup(), banner.Build(), level, panel, AwardStage.ContinueButton(Stop));
        animator = stage.Add(new Animator { Clips = [show] });
        return stage;
    }

    public void Stop() => Hide();

    protected override void OnEnabled() => Run(RunRankedProgressSequence());

    private IEnumerator<Wait?> RunRankedProgressSequence()
    {
        var digest = matchEndDigest;
        banner.Show(digest.wasWinner ? "VICTORY" : "DEFEAT", digest.wasWinner, digest.heroPlayed);
        levelText.Text = $"Level {digest.userLevel}";
        animator.Play("Show");
        Reset();
        QueueAnimations(digest.rankedDataBeforeMatch!, digest.rankedDataAfterMatch!);

        yield return Wait.Until(() => !animator.IsPlaying);
        foreach (var element in queuedAnimations)
        {
            var startTime = Clock.RealTime;
            for (var progress = 0f; progress < 1; )
            {
                yield return null;
                var wasTurned = progress >= 0.5f;
                progress = Math.Min(1, (float)(Clock.RealTime - startTime) / element.Duration);
                element.Animate(progress);
                if (!wasTurned && progress >= 0.5f)
                    element.OnTurned?.Invoke();
            }
        }
    }

    /// <summary>The last showing may have been closed in the middle of an animation.</summary>
    private void Reset()
    {
        queuedAnimations.Clear();
        shield.Image.Placement.LocalScale = Vector3.One;
        foreach (var label in (Label[])[shield.Numeral, leagueAndBracketText, divisionText])
            label.Object.GetOrAdd<CanvasGroup>().Alpha = 1;
        foreach (var part in (SceneObject[])[progressBarUi, progressBarIncrease, progressBarDecrease, matchCounters.Object])
            part.IsActive = false;
    }
}
