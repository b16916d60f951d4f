namespace Tarvel.Infrastructure;

public static class GameProfileMarshaler
{
    /// <summary>The profiles of those games that have more than one, in their given order, as a client may see them.</summary>
    public static List<UserGameProfile> marshalAndRemoveNonConflicts(IReadOnlyList<GameProfile> profilesFromServer)
    {
        var profilesByGame = profilesFromServer.ToLookup(profile => profile.Game);
        var conflicts = profilesFromServer.Where(profile => profilesByGame[profile.Game].Count() > 1);
        return [.. conflicts.Select(profile => new UserGameProfile(profile.Game, profile.Puid, profile.GameInfo))];
    }
}
