public static class CardExtensions
{
    private static readonly Logger logger = Logging.GetLogger(typeof(CardExtensions));

    /// <summary>The most digital copies of one card that a collection holds.</summary>
    public static int GetMaxValidDigitalCopies(this CardAsset.Type type)
    {
        switch (type)
        {
            case CardAsset.Type.Attack or CardAsset.Type.Defend or CardAsset.Type.Buff or CardAsset.Type.Item:
                return 3;
            case CardAsset.Type.ComboAtt or CardAsset.Type.ComboDef or CardAsset.Type.ComboBuf or CardAsset.Type.Hero:
                return 1;
            default:
                logger.LogError($"Card type {type} not supported by card library");
                return 0;
        }
    }
}
