/// <summary>Tells the opponent what the player touches, and shows what the opponent touches. All seats are screen seats.</summary>
public sealed class UIGameInteraction : Component, GameInteractionHandler
{
    public static void SendHeroInteraction(int heroIndex) =>
        SendGameInteractionMessageToOtherPlayer(nameof(InGameInteractionServer.SendHeroInteraction), [heroIndex]);

    public static void SendBuffInteraction(int buffPlayerIndex, int runtimeId, int assetId) =>
        SendGameInteractionMessageToOtherPlayer(nameof(InGameInteractionServer.SendBuffInteraction), [buffPlayerIndex, runtimeId, assetId]);

    public static void SendCardInteraction() =>
        SendGameInteractionMessageToOtherPlayer(nameof(InGameInteractionServer.SendCardInteraction), []);

    public static void SendGameInteractionMessageToOtherPlayer(string rpcName, object[] parameters) =>
        MatchInteractions.Instance.Sender?.SendInteraction(rpcName, parameters);

    public void OnHeroInteraction(int sourceControllerId, int heroIndex) =>
        UIHelpers.UILog($"Hero interaction by {sourceControllerId} received for hero {heroIndex}");

    public void OnBuffInteraction(int sourceControllerId, int buffPlayerIndex, int runtimeId, int assetId) =>
        UIManager.DoOpponentBuffInspectWobble(buffPlayerIndex, runtimeId, assetId);

    public void OnCardInteraction(int sourceControllerId) => UIManager.ShowOpponentHandInteraction();

    protected override void OnEnabled()
    {
        MatchInteractions.Instance.Handler = this;
        UIManager.SetHeroInteractionCallback(SendHeroInteraction);
        UIManager.SetBuffInteractionCallback(SendBuffInteraction);
        UIManager.SetInteractionCallback(SendCardInteraction);
    }

    protected override void OnDisabled()
    {
        // A newer board may have registered already.
        var interactions = World.Get<MatchInteractions>();
        if (ReferenceEquals(interactions.Handler, this))
            interactions.Handler = null;
    }
}
