namespace Gallery;

/// <summary>Two AIs play a match at normal speed, with sound. When it has ended, the next begins with other decks.</summary>
public sealed class BoardMatch : Page
{
    private const float PauseSeconds = 2;

    public override SceneObject Open() => Build();

    public override SceneObject Build()
    {
        if (!AudioManager.IsInstantiated)
            World.Current.Add(AudioManager.WithAllSounds());
        return new SceneObject("Page") { Components = [new Matches()] };
    }

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(2);
        visitor.TakePicture("intro");
    }

    private sealed class Matches : Component
    {
        protected override void OnStarted() => Run(PlayForever());

        private IEnumerator<Wait?> PlayForever()
        {
            var decks = CardsAsset.Instance;
            while (true)
            {
                var host = new BoardCouch { mode = BoardCouch.Mode.AIvAI };
                host.Board.decks = [decks[World.Random.Next(decks.Count)], decks[World.Random.Next(decks.Count)]];
                var match = Object.Add(BoardScene.LocalMatch(host));
                yield return Wait.Until(() => host.Board.GameEnded);
                yield return Wait.Seconds(PauseSeconds);
                match.DestroyNow();
            }
        }
    }
}
