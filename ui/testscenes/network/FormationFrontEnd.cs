using Tarvel.Infrastructure;

/// <summary>The front end for a test client that logs in by itself. It still joins a formed match and loads the board.</summary>
public static class FormationFrontEnd
{
    private static readonly Logger logger = Logging.GetLogger(typeof(FormationFrontEnd));

    /// <summary>These would log in, ask for a name, or ask about an abandoned match.</summary>
    private static readonly Type[] LeftOut = [typeof(ClientLoaderUI), typeof(ClientReconnectingUI), typeof(MatchRejoinController)];

    /// <summary>Also switches onboarding off, which would lead a new player into the training.</summary>
    public static SceneObject Create()
    {
        ClientOverrideOptions.DisableOnboarding = true;
        return ClientUI.Create([.. ClientUI.FindTypes().Except(LeftOut)]);
    }

    /// <summary>A routine that lasts while a lobby forms, and answers its call for decks with a built-in one.</summary>
    public static IEnumerator<Wait?> WatchFormation(LobbyManagerClient lobbies, LobbyType lobbyType, DeckAsset deck)
    {
        var hasSentDeck = false;
        while (lobbies != null && lobbies.IsFormationInProgress(lobbyType))
        {
            var wantsDeck = lobbies.GetFormationView(lobbyType)!.Status == FormingLobbyStatus.WaitingDecks;
            if (wantsDeck && !hasSentDeck && lobbyType.HasDelayedDeckSelection())
                lobbies.SetPlayerDeck(lobbyType, deck.Id, HandleDeckAnswer);
            hasSentDeck = wantsDeck;
            yield return null;
        }

        void HandleDeckAnswer(bool isAccepted)
        {
            if (isAccepted)
                lobbies.SetPlayerReady(lobbyType);
            else
                logger.LogError($"The server refused the built-in deck \"{deck.Id}\", as a production server does");
        }
    }
}
