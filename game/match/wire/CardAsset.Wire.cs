// How the records of a match travel. Their fields are declared with the rules, which know no network.

public sealed partial class CardAsset : IDataAsset
{
    string IDataAsset.Name => frontFacingName;
}
