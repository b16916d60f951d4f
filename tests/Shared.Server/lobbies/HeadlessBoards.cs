/// <summary>Lets a client play hosted matches on a <see cref="RecordingBoard"/>, which plays whatever it can.</summary>
public sealed class HeadlessBoards
{
    /// <summary>Not the other processes' resources: a client with screens registers the real board under the same name.</summary>
    private static readonly Resources SharedResources = CreateResources();

    /// <summary>Chooses the moves in this client's next matches. Returning null leaves the request unanswered.</summary>
    public Func<RecordingBoard, (Player.ActionType, int)?> Act { get; set; } = CreateDefaultPlayer();

    /// <summary>The board of the current or last match, or null.</summary>
    public RecordingBoard? Latest { get; private set; }

    /// <summary>Pass this as the configuration of a client.</summary>
    public static void Install(World world)
    {
        world.Resources = SharedResources;
        world.Scenes.Declare("GameBoardAPITester2", static () => []);
    }

    /// <summary>
    /// The board cancels some questions, and the card then stays playable. Without a time limit it would be tried for ever.
    /// </summary>
    private static Func<RecordingBoard, (Player.ActionType, int)?> CreateDefaultPlayer()
    {
        (Player.ActionType, int)? lastAction = null;
        return board =>
        {
            var action = RecordingBoard.FirstPlayable(board);
            lastAction = action == lastAction ? (Player.ActionType.Draw, 0) : action;
            return lastAction;
        };
    }

    private static Resources CreateResources()
    {
        var resources = new Resources(Application.FindContent());
        resources.Add(new Template("UIBoard", static () => World.Current.Get<HeadlessBoards>().CreateBoard()), "UIBoard");
        return resources;
    }

    private SceneObject CreateBoard()
    {
        Latest = new RecordingBoard { Act = Act };
        return new SceneObject { Components = [Latest] };
    }
}
