using System.Globalization;
using System.Runtime.CompilerServices;

/// <summary>
/// A board view that draws nothing. It records its calls, and answers requests as the test specifies. By default it plays any
/// playable card and leaves all choices to the AI.
/// </summary>
public class RecordingBoard : UIBaseBoard
{
    public List<string> Calls { get; } = [];

    /// <summary>Chooses the player's next action. Returning null leaves the request unanswered.</summary>
    public Func<RecordingBoard, (Player.ActionType, int)?> Act { get; set; } = FirstPlayable;

    /// <summary>How long each animation with a callback lasts, in frames.</summary>
    public int Frames { get; set; }

    public Dictionary<int, PlayerStateProvider> Sides { get; } = [];

    public IReadOnlyList<PlayableStatus> Playability { get; private set; } = [];

    /// <summary>The callback with which the player leaves through the menu.</summary>
    public Action? Quit { get; private set; }

    public IEnumerable<string> Named(string call) => Calls.Where(line => line.StartsWith(call + " ") || line == call);

    /// <summary>Plays whatever card may be played, and ends the turn when there is none.</summary>
    public static (Player.ActionType, int)? FirstPlayable(RecordingBoard board)
    {
        for (var i = 0; i < board.Playability.Count; i++)
            if (board.Playability[i] != PlayableStatus.CannotPlay)
                return (Player.ActionType.Play, board.Sides[board.CurrentPlayer].hand[i].ID);
        return (Player.ActionType.Draw, 0);
    }

    public override void BeginGame(int playerID, GameConfig gameConfig, bool isCouchPlay, bool warmStart)
    {
        Note([playerID, gameConfig.MatchType, gameConfig.TutorialID, isCouchPlay, warmStart]);
        base.BeginGame(playerID, gameConfig, isCouchPlay, warmStart);
    }

    public override void SetQuitCallback(Action callback) => Quit = callback;

    public override void SetDecks(IReadOnlyList<int> cards) => Note([cards.Count]);

    public override void Show(IReadOnlyList<PlayerStateProvider> state, bool animateDeal, Action reply)
    {
        Note([state.Count, animateDeal]);
        for (var i = 0; i < state.Count; i++)
            Sides[i] = state[i];
        base.Show(state, animateDeal, reply);
    }

    public override void SetState(int playerID, PlayerStateProvider state)
    {
        Note([playerID]);
        Sides[playerID] = state;
    }

    public override void Refresh(int playerID, PlayerStateProvider state, Action? response)
    {
        Note([playerID]);
        Sides[playerID] = state;
        response?.Invoke();
    }

    public override void SetHealth(int player, int health) => Note([player, health]);

    public override void SwitchPlayer(int playerID, Action reply)
    {
        Note([playerID]);
        base.SwitchPlayer(playerID, reply);
    }

    public override void CloseDialogs() => Note([]);

    public override void SetRemainingActions(
        int restrictedActions,
        int unrestrictedActions,
        int count,
        IReadOnlyList<PlayableStatus>? playability
    )
    {
        Note([restrictedActions, unrestrictedActions, count]);
        Playability = playability ?? Playability;
    }

    public override void RequestAction(int timeout, Action<Player.ActionType, int> response)
    {
        Note([timeout]);
        if (Act(this) is var (action, card))
            response(action, card);
    }

    public override void SelectOption(int playerID, ICard card, CustomDialogButton[] options, int optionMask, Action<int> reply)
    {
        Note([playerID, string.Join('/', options)]);
        reply(0);
    }

    public override void SelectOption(int playerID, CardSelectionRequest request, Action<int> reply)
    {
        Note([playerID, request.Cards.Count, "cards"]);
        reply(0);
    }

    public override void ShowModalDialog(string title, string message, Action reply) => Later(reply, [title]);

    public override void RotateCard(int playerID, int cardID, int rotation, float time) => Note([playerID, cardID, rotation, time]);

    public override void ShowCard(int playerID, int cardID, int assetID, UICardLocation location) => Note([playerID, cardID, location]);

    public override void HideCard(int playerID, int cardID, int assetID, UICardLocation location, Action? onComplete) =>
        Later(onComplete, [playerID, cardID, location]);

    public override float ResetBuffLane(int playerID, float time) => Seconds([playerID], time);

    public override float FrameBuff(int playerID, int cardID, float time) => Seconds([playerID, cardID], time);

    public override float FrameBuffRight(int playerID, int cardID, float time) => Seconds([playerID, cardID], time);

    public override void ActivateBuff(int playerID, int cardID, bool active) => Note([playerID, cardID, active]);

    public override void LimboBuff(int playerID, int cardID, bool limbo) => Note([playerID, cardID, limbo]);

    public override void AddBuff(int playerID, int cardID, int assetID) => Note([playerID, cardID]);

    public override void PostAddBuff(int playerID, int cardID) => Note([playerID, cardID]);

    public override void SwapBuffs(int playerID, int cardID, int assetID, int otherCardID, int otherAssetID) =>
        Note([playerID, cardID, otherCardID, otherAssetID]);

    public override void MoveToCardStore(
        int playerID,
        int cardID,
        int assetID,
        UICardLocation from,
        int fromID,
        UICardLocation to,
        int toID,
        Action reply
    ) => Later(reply, [playerID, cardID, from, fromID, to, toID]);

    public override void Discard(int playerID, int cardID, int assetID, bool onTop) => Note([playerID, cardID, onTop]);

    public override void MoveCard(
        int playerID,
        int cardID,
        int assetID,
        UICardLocation from,
        UICardLocation to,
        PlayableStatus playability,
        bool faceUp,
        bool shuffle,
        Action reply
    ) => Later(reply, [playerID, cardID, from, to, playability, faceUp ? "up" : "down", shuffle ? "shuffled" : ""]);

    public override void DrawCard(
        int playerID,
        int cardID,
        int assetID,
        PlayableStatus playability,
        bool faceUp,
        bool animate,
        float timeScale,
        Action? reply
    ) => Later(reply, [playerID, cardID, assetID, playability, faceUp ? "up" : "down"]);

    public override void AddToHand(int playerID, int cardID, int assetID) => Note([playerID, cardID]);

    public override void BeginAttack(int playerID, int cardID, int assetID, int value) => Note([playerID, cardID, value]);

    public override void UpdateHealth(int playerID, int attackerID, int cardID, int assetID, int value) =>
        Note([playerID, attackerID, cardID, value]);

    public override void EndAttack() => Note([]);

    public override void DoDeath(int playerID) => Note([playerID]);

    public override void TriggerEmote(int playerID, int emoteID, float delay) => Note([playerID, emoteID, delay]);

    private void Note(object[] arguments, [CallerMemberName] string call = "") =>
        Calls.Add(string.Join(' ', [call, .. arguments.Select(static it => Convert.ToString(it, CultureInfo.InvariantCulture))]).TrimEnd());

    private float Seconds(object[] arguments, float time, [CallerMemberName] string call = "")
    {
        Note(arguments, call);
        return time;
    }

    private void Later(Action? reply, object[] arguments, [CallerMemberName] string call = "")
    {
        Note(arguments, call);
        if (Frames == 0)
            reply?.Invoke();
        else
            Run(Wait());

        IEnumerator<Wait?> Wait()
        {
            for (var left = Frames; left > 0; left--)
                yield return null;
            reply?.Invoke();
        }
    }
}

public static class RecordingBoards
{
    extension(World world)
    {
        /// <summary>Makes this world's client use recording boards for its online matches.</summary>
        public void UseRecordingBoards(Func<RecordingBoard> make)
        {
            world.Scenes.Declare("GameBoardAPITester2", static () => []);
            world.Resources.Add(new Template("UIBoard", () => new SceneObject { Components = [make()] }), "UIBoard");
        }
    }
}
