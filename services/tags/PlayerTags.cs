namespace Tarvel.Infrastructure;

/// <summary>The printed cards of one player.</summary>
/// <param name="Claimed">The cards that the player owns, of both kinds.</param>
/// <param name="Scanned">The tribute cards of other players that the player has scanned.</param>
public sealed record PlayerTags(List<TagRecord> Claimed, List<TagRecord> Scanned);
