/*
 * Runs local matches in an endless coroutine that starts with the component. Play asks createHost
 * for a new host each time, waits on its board and hands it to BuildResult, whose button resumes
 * the coroutine.
 */
using static BoardParts;

namespace Gallery;

/// <summary>
/// Plays one match after another on this device. When one has ended, it shows the result and a button that starts the next.
/// </summary>
/// <param name="createHost">Declares the next match.</param>
internal sealed class LocalMatches(Func<BoardCouch> createHost) : Component
{
    private const float ResultDelaySeconds = 1;

    protected override void OnStarted()
    {
        // Adds the sounds only if no manager exists yet, so opening the page again does not add a
        // second.
        if (!AudioManager.IsInstantiated)
            World.Add(AudioManager.WithAllSounds());
        Run(Play());
    }

    private static SceneObject BuildResult(BoardCouch host, Action next)
    {
        var winner = host.Board.Results?.First().PlayerID;
        // With one person playing, that person is player 0 and any other winner means defeat. In
        // the other two modes the winner is named, counted from 1: id 1 reads "Player 2 wins".
        var hasOnePerson = host.mode is not (BoardCouch.Mode.TwoPlayer or BoardCouch.Mode.AIvAI);
        var isDefeat = hasOnePerson && winner != 0;
        var text =
            !hasOnePerson ? $"Player {winner + 1} wins"
            : isDefeat ? "Defeat"
            : "Victory";

        var banner = Picture(isDefeat ? "banner-defeat" : "banner-victory", Rects.Center(720, 280, y: 80));
        banner.Add(Kit.Gilt(new Label(text), Rects.Center(440, 76, y: -38), 56));
        var appear = new Clip("Appear") { Tracks = [Tracks.Scale(banner.Rect, (0, 0.5f), (0.4f, 1, Ease.OutBack))] };
        banner.Add(new Animator { Clips = [appear], StartsWith = appear.Name });
        return UIRoot.Canvas(
            "Result",
            UILayers.Fanfare,
            Place("Veil", Rects.Fill(), new Image { Color = ((Color)Palette.Scrim) with { A = 0.72f } }),
            banner,
            Kit.Button("NEXT MATCH", Rects.Center(300, 72, y: -130), new Button { OnClick = next }, ButtonStyle.Gold)
        );
    }

    private IEnumerator<Wait?> Play()
    {
        while (true)
        {
            var host = createHost();
            var match = Object.Add(BoardScene.LocalMatch(host));
            yield return Wait.Until(() => host.Board.GameEnded);
            yield return Wait.Seconds(ResultDelaySeconds);
            // The result hangs under the match, so destroying the match removes both.
            yield return new WaitForCallback(next => match.Add(BuildResult(host, next)));
            // Comes before the loop creates the next host, so two matches never overlap.
            match.DestroyNow();
        }
    }
}
