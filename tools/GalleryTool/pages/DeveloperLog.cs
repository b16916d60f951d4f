/*
 * Runs a sample scene that keeps writing to the log, and opens the log overlay on top of it for a
 * picture. Open puts the overlay beside the page, SampleErrors supplies the messages, and Visit
 * opens the log by key and then works its filters and rows.
 */
namespace Gallery;

/// <summary>The log over a game that has some trouble. The key "]" opens and closes it.</summary>
internal sealed class DeveloperLog : Page
{
    public override bool ShowsErrors => true;

    public override SceneObject Build() => new("Table") { Components = [new Image(UISprites["table"]), new SampleErrors()] };

    /// <summary>
    /// The overlay comes after the page among the children, so it is drawn above it.
    /// </summary>
    public override SceneObject Open() => new("Page") { Children = [base.Open(), new LogOverlay().Tree()] };

    public override void Visit(Visitor visitor)
    {
        // Leaves time for about six rounds of errors, so that the log has rows to filter and
        // collapse.
        visitor.Wait(3);
        visitor.Type(Key.RightBracket);
        visitor.Click("Warnings");
        visitor.Click("Errors");
        visitor.Click("Collapse");
        visitor.Click("Messages");
        visitor.Click("Row 3");
        visitor.TakePicture();
    }

    private sealed class SampleErrors : Component
    {
        protected override void OnStarted() => Run(Happen());

        private IEnumerator<Wait?> Happen()
        {
            var log = World.Log;
            log.Write(LogType.Log, "Tarvel.NetworkBootstrap: Loaded server scene");
            log.Write(LogType.Log, "Tarvel.NetworkClient: (1): Got DNS entry: 127.0.0.1");
            log.Write(LogType.Warning, "AudioManager: Failed to find SFX: Thunderclap\nThe sound is left out.");
            while (true)
            {
                // Hands control back to the world in each round. Without it the loop would never
                // return. The same two texts repeat, which gives Collapse something to join.
                yield return Wait.Seconds(0.5f);
                log.Write(LogType.Error, "Tarvel.NetworkClient: Connection lost, trying again");
                log.Write(
                    LogType.Exception,
                    "System.TimeoutException: The server has not answered for 5 seconds\n   at Tarvel.NetworkClient.OnUpdate()\n   at Engine.World.Step(Double seconds)"
                );
            }
        }
    }
}
