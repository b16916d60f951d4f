// The serialisation of match data. The fields are declared with the rules, which do not depend on the network.

public sealed partial class CardAsset : IDataAsset
{
    string IDataAsset.Name => frontFacingName;
}
