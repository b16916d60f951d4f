/// <summary>What a player is shown of a profile when they must choose between two.</summary>
[ProfileProjection(typeof(OnlineUserServer))]
internal sealed class ProfileSummary : ProfileProjection
{
    public JObject GameData { get; } = [];

    public void ProjectProfileId(ProfileId profileId) { }

    public void ProjectParentId(ProfileId parentId) { }

    public void ProjectExternalId(string? externalId) { }

    public void ProjectDisplayName(DisplayName displayName, DisplayNameExternalSource externalSource) =>
        GameData["name"] = displayName.BaseName;

    public void ProjectBlock(JsonGameBlock saveBlock)
    {
        if (saveBlock.BlockData is null)
            return;
        var reader = new SimpleJsonReader(saveBlock.BlockData);
        var experience = new OrderXPDictionary(isServer: true, ProgressionConfig.Instance.orderCurve);
        if (reader.HasProperty("xpPerOrder"))
            reader.GetPropertyAsDictionary("xpPerOrder", experience);
        GameData["level"] = experience.GetTotalLevel();
        GameData["minutesPlayed"] = (int)TimeSpan.FromSeconds(reader.GetPropertyOrDefault<int>("totalPlayTime")).TotalMinutes;
    }
}
