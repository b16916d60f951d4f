public enum UnlockRarityUnlockAssetReply
{
    OK,
    INSUFFICIENT_CURRENCY,
    ALREADY_UNLOCKED,
    NOT_UNLOCKABLE,
    ALWAYS_AVAILABLE,
    INTERNAL_ERROR,
}

public static class UnlockRarityUnlockAssetReplyMethods
{
    /// <summary>Completes the sentence "Sorry, we couldn't unlock this playmat because ".</summary>
    public static string GetErrorMessage(this UnlockRarityUnlockAssetReply reply) =>
        reply switch
        {
            UnlockRarityUnlockAssetReply.INSUFFICIENT_CURRENCY => "you don't have enough crafting currency.",
            UnlockRarityUnlockAssetReply.ALREADY_UNLOCKED => "it is already available to you.",
            UnlockRarityUnlockAssetReply.NOT_UNLOCKABLE => "can't be unlocked with crafting currency.",
            UnlockRarityUnlockAssetReply.ALWAYS_AVAILABLE => "we had a problem. Please try again.",
            _ => "of an unknown problem. Please try again.",
        };
}
