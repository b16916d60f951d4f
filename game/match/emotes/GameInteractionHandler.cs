/// <summary>Shows what the other player is looking at. Hero and lane indices are the receiver's screen seats.</summary>
public interface GameInteractionHandler
{
    void OnCardInteraction(int sourceControllerId);

    void OnHeroInteraction(int sourceControllerId, int heroIndex);

    void OnBuffInteraction(int sourceControllerId, int buffPlayerIndex, int runtimeId, int assetId);
}
