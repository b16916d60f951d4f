using Tarvel.Infrastructure;

/// <summary>Hands each update of a forming lobby to the <see cref="FormationController"/> of its type.</summary>
public sealed class ClientLobbyFormationController : ClientUIController
{
    private FormationController privateFormationController = null!;
    private FormationController challengeFormationController = null!;
    private FormationController matchmadeFormationController = null!;

    public void OnLobbyUpdated(LobbyType lobbyType, FormingLobbyView formingLobbyView)
    {
        if (!LocalPlayer.IsOnline)
            return;
        var controller = lobbyType switch
        {
            LobbyType.Private => privateFormationController,
            LobbyType.Challenge => challengeFormationController,
            LobbyType.Matchmade => matchmadeFormationController,
            _ => throw new InvalidOperationException($"There is no lobby type {lobbyType}"),
        };
        if (!controller.HasJoined(formingLobbyView))
            controller.OnLobbyUpdated(formingLobbyView);
    }

    protected override void OnStarted()
    {
        privateFormationController = ClientUI.Instance.GetController<PrivateFormationController>();
        challengeFormationController = ClientUI.Instance.GetController<ChallengeFormationController>();
        matchmadeFormationController = ClientUI.Instance.GetController<MatchmadeFormationController>();
        this.WhileAlive.FollowPlayer<LobbyManagerClient>(Bind);
    }

    private void Bind(LobbyManagerClient lobbies, Subscriptions untilLogout)
    {
        privateFormationController.OnLoggedInWrapper();
        challengeFormationController.OnLoggedInWrapper();
        matchmadeFormationController.OnLoggedInWrapper();
        untilLogout.Subscribe(() => lobbies.OnLobbyUpdated += OnLobbyUpdated, () => lobbies.OnLobbyUpdated -= OnLobbyUpdated);
    }
}
