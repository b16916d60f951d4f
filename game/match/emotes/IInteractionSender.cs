/// <summary>Carries the player's emotes and touches to the server of the match.</summary>
public interface IInteractionSender
{
    void SendEmoteMessage(EmoteType emote);

    /// <param name="rpcName">"SendHeroInteraction", "SendBuffInteraction" or "SendCardInteraction".</param>
    /// <param name="parameters">Integers. Hero and lane indices are the sender's screen seats.</param>
    void SendInteraction(string rpcName, object[] parameters);
}
