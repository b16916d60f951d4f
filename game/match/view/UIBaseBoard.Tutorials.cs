/// <summary>Where a tutorial's words appear.</summary>
public enum TutorialLocation
{
    PlayersBuffLaneRight,
    PlayersBuffLaneLeft,
    OpponentsBuffLane,
    BottomLeft,
    BottomRight,
    PlayersBuffLaneRightV2,
    PlayersBuffLaneLeftV2,
    OpponentsBuffLaneV2,
    BottomLeftV2,
    BottomRightV2,
    CardBehind,
    CardInfront,
    Response,
}

/// <summary>What a tutorial says beside the board. The step names its words, for what else happens while they are shown.</summary>
public abstract partial class UIBaseBoard
{
    /// <summary>Explains, with the picture of a card behind the words.</summary>
    /// <param name="assetID">-1 for no picture.</param>
    /// <param name="reply">Called when the person has closed it.</param>
    public virtual void ShowTutorialDialog1(int step, int assetID, string header, string body, string? footer, Action? reply) =>
        reply?.Invoke();

    /// <summary>Shows a tutorial explanation with a card in front of its text.</summary>
    public virtual void ShowTutorialDialog2(int step, int assetID, string header, string body, string? footer, Action? reply) =>
        reply?.Invoke();

    /// <summary>Stays while the person acts.</summary>
    public virtual void ShowTutorialDialog3(
        int step,
        string header,
        string body,
        string? footer,
        TutorialLocation location,
        Action? reply
    ) => reply?.Invoke();

    /// <summary>Answers a move that the tutorial does not want.</summary>
    public virtual void ShowTutorialDialog4(int step, string header, string body, string? footer, Action? reply) => reply?.Invoke();

    public virtual void ShowTutorialDialog(int step, string text, TutorialLocation location, Action? reply) => reply?.Invoke();

    public virtual void HideTutorialDialog() { }
}
