using Tarvel.Infrastructure;

/// <content>Building the board and its seats.</content>
public sealed partial class ActiveMatch
{
    /// <summary>Seats everyone in the lobby and starts the game. All people must have joined.</summary>
    public void StartMatch()
    {
        HasStarted = true;
        matchTimeoutStart = null;
        var board = new BoardServer();
        Board = board;
        World.Current.Add(new SceneObject("Board") { Components = [board] });

        // The board has one AI profile, and the last seat in lobby order sets it. So the seats are built first and sorted afterwards.
        var tutorialMatch = lobby.GetTutorialMatch();
        var tutorial = tutorialMatch == TutorialMatch.None ? null : TutorialConfig.Instance[(int)tutorialMatch - 1];
        var seats = lobby.PlayersInLobby.Select(player => (Player: player, Controller: CreateSeat(board, player, tutorial))).ToList();
        seats = tutorial is null
            ? [.. seats.OrderBy(static _ => World.Current.Random.NextSingle())]
            : [.. seats.OrderBy(static seat => IsAISeat(seat.Player))];

        playersAtStartOfMatch = [.. seats.Select(static seat => seat.Player)];
        var minLevel = int.MaxValue;
        foreach (var (id, (player, controller)) in seats.Index())
        {
            controller.ID = id;
            logger.Log($"Assigning player {player.profileId} to controller {id}");
            if (!players.TryGetValue(player.profileId, out var person))
                continue;
            person.Object.AddNetworkBehaviour<InGameInteractionServer>().Initialise(this, id);
            if (person.TryGetOrderLevel(controller.Deck!.Hero.order1, out var level))
                minLevel = Math.Min(minLevel, level);
        }

        BIMessage.SendMessage("StartMatch", message => message.Add("lobbyId", LobbyId.id));
        board.SetControllers(seats.Select(static seat => seat.Controller));
        board.StartGame(MatchmakingType, (int)tutorialMatch, this, minLevel);
    }

    private IController CreateSeat(BoardServer board, LobbyPlayer player, TutorialConfig.Entry? tutorial)
    {
        var deck = player.GetDeck() ?? throw new InvalidOperationException($"Player {player.profileId} of lobby {LobbyId} has no deck");
        IController controller =
            !IsAISeat(player) ? CreatePersonSeat(board, players[player.profileId], deck, tutorial)
            : MatchmakingType == MatchmakingType.None ? CreatePracticeAISeat(board, deck, tutorial)
            : CreateMatchmadeAISeat(board, deck);
        controller.Name = player.GetPublicName(MatchmakingType);
        controller.Deck = deck;
        return controller;
    }

    private static ServerController CreatePersonSeat(
        BoardServer board,
        IActiveMatchPlayerServer player,
        IDeck deck,
        TutorialConfig.Entry? tutorial
    )
    {
        var controller = player.Object.AddNetworkBehaviour<ServerController>();
        controller.Playmat = tutorial is null ? player.GetPlaymat(deck.Id) : tutorial.playerPlaymat;
        controller.CardBack = player.GetCardBack(deck.Id);
        board.ConfigureDisconnectAI();
        return controller;
    }

    private AIController CreatePracticeAISeat(BoardServer board, IDeck deck, TutorialConfig.Entry? tutorial)
    {
        var controller = board.Object.Add<AIController>();
        controller.Playmat = tutorial is null ? AIPlaymats.Instance.GetOrderPlaymat(deck.Hero.order1) : tutorial.aiPlaymat;
        controller.CardBack = PayoutCatalog.Instance.GetAssetsOfType<CardBack>().FirstOrDefault(static back => back.defaultCardBack);
        board.ConfigurePracticeAI();
        BIMessage.SendMessage("PracticeAIJoinMatch", message => message.Add("lobbyId", LobbyId.id).AddDeck(deck));
        return controller;
    }

    private AIController CreateMatchmadeAISeat(BoardServer board, IDeck deck)
    {
        var controller = board.Object.Add<AIController>();
        controller.Playmat = AIPlaymats.Instance.GetRandomAsset();
        controller.CardBack = AICardBacks.Instance.GetRandomAsset();

        var aiType = lobby.GetMatchmakingAIType();
        var people = lobby.PlayersInLobby.Where(static player => !IsAISeat(player));
        var rating = people.Select(LobbyPlayerExt.GetCasualRating).DefaultIfEmpty().Average();
        board.ConfigureAI(aiType, rating);
        BIMessage.SendMessage(
            "MatchmakingAIJoinMatch",
            message => message.Add("lobbyId", LobbyId.id).Add("matchmakingAIType", aiType.ToString()).Add("cRating", rating).AddDeck(deck)
        );
        return controller;
    }
}
