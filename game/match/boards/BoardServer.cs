/// <summary>A match on a game server. Its host makes the seats and starts it.</summary>
public sealed class BoardServer : BoardHost
{
    public BoardServer() => Board.ShufflesSecurely = !World.Current.Random.IsSeeded;

    /// <param name="stateControllers">In the order of turns, and numbered by it.</param>
    public void SetControllers(IEnumerable<IController> stateControllers) => Board.Controllers.AddRange(stateControllers);

    protected override void OnUpdate()
    {
        if (!Board.IsConceded)
            return;
        foreach (var seat in Board.Controllers)
            (seat as ServerController)?.HandleMatchConceded();
    }

    protected override AIController AddSubstitute() => Object.Add<AIController>();

    /// <summary>Creates the controller of a rejoining player.</summary>
    /// <param name="parent">The player's entity, so that the seat's calls reach only that client.</param>
    protected override IController CreateReconnectionController(SceneObject parent)
    {
        // A player who was replaced for loading too long still has the old seat, which would take the new one's calls.
        parent.Get<ServerController>()?.DestroyNetworkBehaviour();
        return parent.AddNetworkBehaviour<ServerController>();
    }
}
