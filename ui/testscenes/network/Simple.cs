using CardData;
using Tarvel.Infrastructure;

/// <summary>
/// The smallest client that plays: buttons step through login and lobby forming. After a match it forms the next by itself.
/// </summary>
/// <param name="lobbyType"><see cref="LobbyType.Private"/> plays against an AI, any other casual matches.</param>
public sealed class Simple(DeckAsset deck, LobbyType lobbyType = LobbyType.Matchmade) : Component
{
    private SceneObject connect = null!;
    private SceneObject login = null!;
    private SceneObject matchmake = null!;

    private LobbyType FormedType => lobbyType == LobbyType.Private ? LobbyType.Private : LobbyType.Matchmade;

    /// <summary>Declares the buttons. Add a <see cref="FormationFrontEnd"/> beside them.</summary>
    public SceneObject Build()
    {
        connect = BuildButton("Connect", row: 0, Connect);
        login = BuildButton("Log in", row: 1, Login).Hidden();
        matchmake = BuildButton("Matchmake", row: 2, Matchmake).Hidden();
        var canvas = UIRoot.Canvas(nameof(Simple), UILayers.Dialog, connect, login, matchmake);
        canvas.Add(this);
        return canvas;
    }

    public void Login() =>
        ClientLoaderUI.LogIn(
            [],
            result =>
            {
                if (result.ResultCode != LoginResultCode.SUCCEEDED)
                {
                    World.Log.Write(LogType.Error, $"{result.ResultCode}");
                    return;
                }
                login.IsActive = false;
                matchmake.IsActive = true;
            }
        );

    public void Matchmake()
    {
        if (LocalPlayer.Get<LobbyManagerClient>() is not { } lobbies)
        {
            login.IsActive = true;
            return;
        }
        matchmake.IsActive = false;
        Run(Matcher(lobbies));
    }

    protected override void OnCreated()
    {
        BoardClient.onGameEnded = LeaveMatch;
        Connect();
    }

    private static SceneObject BuildButton(string text, int row, Action press) =>
        TestScenes.ButtonGrid($"{text} plate", Rects.FromTopLeft(8, 450 + 40 * row, 140, 0), columns: 1, [(text, press)]);

    private void Connect()
    {
        NetworkBootstrap.BootstrapNetwork(autoLoginClient: false);
        Client.WhenReady(() => login.IsActive = !LocalPlayer.IsOnline);
    }

    private IEnumerator<Wait?> Matcher(LobbyManagerClient lobbies)
    {
        var previousView = lobbies.GetFormationView(FormedType);
        var isRefused = false;
        if (FormedType == LobbyType.Private)
            lobbies.FormPrivateAIMultiLobby([Order.Any], deck.Id, GetReady);
        else
            lobbies.FormMatchmakingLobby(MatchmakingType.Casual, MatchmadeLobbyFormer.PlayersPerMatch, () => isRefused = true);

        yield return Wait.Until(() => isRefused || lobbies == null || lobbies.GetFormationView(FormedType) != previousView);
        matchmake.IsActive = true;
        if (!isRefused)
            yield return Run(FormationFrontEnd.WatchFormation(lobbies, FormedType, deck));

        void GetReady(LobbyId? lobbyId)
        {
            isRefused = lobbyId is null;
            lobbies.SetPlayerReady(FormedType);
        }
    }

    private void LeaveMatch() =>
        LocalPlayer
            .Get<ActiveMatchPlayerClient>()
            ?.LeaveActiveMatch(_ =>
            {
                World.Scenes.Unload(BoardScene.Name);
                connect.IsActive = true;
                Matchmake();
            });
}
