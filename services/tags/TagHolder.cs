namespace Tarvel.Infrastructure;

/// <summary>A player, as the tag registry knows them. Cards belong to the user profile, whose id survives the linking of accounts.</summary>
public sealed record TagHolder(string UserId, string AccountId)
{
    public static TagHolder Of(SessionComponent session) => new(session.profileId.entryId!, session.parentId.entryId!);
}
