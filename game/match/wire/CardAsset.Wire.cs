public sealed partial class CardAsset : IDataAsset
{
    string IDataAsset.Name => frontFacingName;
}
