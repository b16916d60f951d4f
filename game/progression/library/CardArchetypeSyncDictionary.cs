/// <summary>A player's cards, by card id.</summary>
public sealed class CardArchetypeSyncDictionary : SyncDictionary<int, CardLibraryArcheType>
{
    private readonly XPCurve xpCurve;
    private int? cachedCollectorLevel;

    public CardArchetypeSyncDictionary(bool isServer, XPCurve xpCurve)
        : base(isServer)
    {
        this.xpCurve = xpCurve;
        OnModified += () => cachedCollectorLevel = null;
    }

    /// <summary>One, plus every level that a printed copy has gained. Only a mirror caches it.</summary>
    public int CardCollectorLevel => TrackChanges ? CalculateCollectorLevel() : cachedCollectorLevel ??= CalculateCollectorLevel();

    public uint GetTotalCards() => (uint)Values.Sum(static entry => entry.NumCopies);

    public uint GetTotalDigitalCards() => (uint)Values.Sum(static entry => entry.numDigitalCopies);

    public uint GetTotalPhysicalCards() => (uint)Values.Sum(static entry => entry.NumPhysicalCopies);

    public uint GetTotalUniqueCards() => (uint)Values.Count(static entry => entry.NumCopies > 0);

    public uint GetNumCopies(int cardId) => TryGetValue(cardId, out var entry) ? entry.NumCopies : 0;

    private int CalculateCollectorLevel() => 1 + Values.Sum(entry => entry.Level(xpCurve) - entry.PhysicalCopies.Count);
}
