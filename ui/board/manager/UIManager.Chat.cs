// Emotes, and what the opponent touches.
public sealed partial class UIManager
{
    public static UIGameChat? GetGameChat() => Instance?.m_gamechat;

    public static UIOpponentInteractions? GetOpponentInteractions() => Instance?.m_opponentinteractions;

    /// <summary>Shows an emote in a seat's bubble after <paramref name="delay"/> seconds.</summary>
    public static void TriggerEmote(int playerindex, EmoteType emote, float delay)
    {
        Instance?.Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return Wait.Seconds(delay);
            GetGameChat()?.ShowGameEmote(playerindex, emote);
        }
    }

    public static void ShowOpponentHandInteraction() => GetOpponentInteractions()?.LiftRandomCard();

    public static void ClearAllInteractions() => GetOpponentInteractions()?.ClearAllInteractions();
}
