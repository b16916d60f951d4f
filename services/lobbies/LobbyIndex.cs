namespace Tarvel.Infrastructure;

public enum LobbyIndexType
{
    Numeric = 1,
    String = 2,
}

/// <summary>Asks the lobby service to index a metadata key, so that searches can filter by it.</summary>
public sealed class LobbyIndex
{
    public readonly string key;

    /// <summary>True for a key of each player's data, false for one of the lobby's.</summary>
    public readonly bool isPlayerIndex;

    public readonly LobbyIndexType indexType;

    private LobbyIndex(string key, bool isPlayerIndex, LobbyIndexType indexType)
    {
        this.key = key;
        this.isPlayerIndex = isPlayerIndex;
        this.indexType = indexType;
    }

    public static LobbyIndex CreateGlobalIndex(string key, LobbyIndexType indexType) => new(key, isPlayerIndex: false, indexType);

    public static LobbyIndex CreatePlayerIndex(string key, LobbyIndexType indexType) => new(key, isPlayerIndex: true, indexType);
}
