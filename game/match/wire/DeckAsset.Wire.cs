public sealed partial class DeckAsset : IDataAsset
{
    string IDataAsset.Name => Id;
}
