/// <summary>The board's scene and view template, and what the board needs from whoever hosts it.</summary>
public sealed class BoardScene
{
    public const string Name = "GameBoardAPITester2";

    /// <summary>The board view. A match on this device needs one instance beside the scene; a server's match makes its own.</summary>
    public static readonly Template View = new("UIBoard", static () => new SceneObject { Components = [new UIGameBoard()] });

    /// <summary>Fades the host's loading screen out within the given seconds and then calls back. Null when there is none.</summary>
    public Action<float, Action>? FadeOutLoadingScreen { get; set; }

    public static BoardScene Instance => World.Current.Get<BoardScene>();

    /// <summary>Lets the current world load the scene and the view by their names, as <see cref="BoardClient"/> does.</summary>
    public static void Register()
    {
        var world = World.Current;
        world.Scenes.Declare(Name, static () => [UIManager.Build(), UIDebug.Build().Hidden()]);
        if (world.Resources.Get<Template>(View.Name) is null)
            world.Resources.Add(View, View.Name);
    }

    /// <summary>Declares the board by itself, with its test panel on show.</summary>
    public static SceneObject WithTestPanel() => new("Board test") { Children = [UIManager.Build(), UIDebug.Build()] };

    /// <summary>Declares a whole match on this device: the board, its view and the host, which starts by itself.</summary>
    public static SceneObject LocalMatch(BoardCouch host) =>
        new("Local match") { Children = [UIManager.Build(), View.Build(), new SceneObject("Host") { Components = [host] }] };
}
