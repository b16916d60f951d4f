using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>
/// Leaderboards in the embedded database, one row for each entry. Higher scores rank first, and among equal scores the one that
/// was submitted first. Main thread only.
/// </summary>
/// <remarks>SQLite finds a rank only by counting rows, so the order of a board that is in use is also kept in memory.</remarks>
public sealed class LeaderboardStore
{
    private const string TableName = MockLeaderboardService.LEADERBOARD_TABLE_GLOBAL;

    private static readonly Comparer<Place> BoardOrder = Comparer<Place>.Create(
        static (first, second) =>
            first.Score != second.Score ? second.Score.CompareTo(first.Score) : first.Sequence.CompareTo(second.Sequence)
    );

    private readonly Dictionary<string, List<Place>> placesByBoard = [];
    private readonly DocStoreDatabase db = DocStoreProvider.Instance.GetOrCreateDatabase("leaderboard", DeclareTables);
    private long lastSequence;

    public LeaderboardStore() => lastSequence = Table.Select("ORDER BY sequence DESC LIMIT 1").FirstOrDefault()?.sequence ?? 0;

    private DocStoreTable<LocalLeaderboardRecord> Table => db.Table<LocalLeaderboardRecord>(TableName);

    /// <summary>Stores several updates with one write to the disk.</summary>
    public void InTransaction(Action updates)
    {
        try
        {
            db.InTransaction(updates);
        }
        catch
        {
            // The rows were rolled back, so the orders must be read again.
            placesByBoard.Clear();
            throw;
        }
    }

    public void Update(string board, string profileId, LeaderboardEntry entry)
    {
        var places = placesByBoard.GetValueOrDefault(board);
        if (places is not null && Table.Get(board, profileId) is { } oldRecord)
            places.RemoveAt(places.BinarySearch(oldRecord.Place, BoardOrder));

        var record = new LocalLeaderboardRecord
        {
            leaderboardName = board,
            profileId = profileId,
            score = entry.Score,
            timeAchieved = entry.TimeAchieved,
            context = entry.ContextInfo?.ToString(Formatting.None),
            sequence = ++lastSequence,
        };
        Table.Replace(record);
        places?.Insert(~places.BinarySearch(record.Place, BoardOrder), record.Place);
    }

    /// <summary>Returns null if the player is not on the board. The regional rank is the same as the global one.</summary>
    public LeaderboardEntryWithRank? GetRank(string board, string profileId)
    {
        if (Table.Get(board, profileId) is not { } record)
            return null;
        var places = GetPlaces(board);
        var rank = places.BinarySearch(record.Place, BoardOrder);
        return new LeaderboardEntryWithRank(record.ToEntry(), rank, places.Count, rank, places.Count);
    }

    public LeaderboardWindow GetWindow(string board, int offset, int size)
    {
        var places = GetPlaces(board);
        var records = places.Skip(offset).Take(size).Select(place => Table.Select("WHERE sequence = $1", place.Sequence)[0]);
        var entries = records.Select(static record => new LeaderboardEntryWithName(record.profileId, record.ToEntry()));
        return new LeaderboardWindow(places.Count > 0 ? offset : 0, entries);
    }

    /// <summary>Returns an empty window if the player is not on the board. At the end of the board the window is shorter.</summary>
    public LeaderboardWindow GetCentredWindow(string board, string profileId, int size) =>
        GetRank(board, profileId) is { } rank
            ? GetWindow(board, Math.Max(0, rank.GlobalRank - (size / 2)), size)
            : new LeaderboardWindow(succeeded: true);

    private static void DeclareTables(DocStoreSchema schema)
    {
        schema.EnsureTable<LocalLeaderboardRecord>(
            TableName,
            nameof(LocalLeaderboardRecord.leaderboardName),
            nameof(LocalLeaderboardRecord.profileId)
        );
        schema.EnsureIndex(TableName, isUnique: true, nameof(LocalLeaderboardRecord.sequence));
    }

    private List<Place> GetPlaces(string board)
    {
        if (placesByBoard.TryGetValue(board, out var places))
            return places;
        places = Table.Select("WHERE leaderboardName = $1", board).ConvertAll(static record => record.Place);
        places.Sort(BoardOrder);

        // Clients choose the names that are read, so only boards that exist are kept.
        if (places.Count > 0)
            placesByBoard.Add(board, places);
        return places;
    }

    private readonly record struct Place(double Score, long Sequence);

    private sealed class LocalLeaderboardRecord
    {
        public string leaderboardName = "";
        public string profileId = "";
        public double score;
        public long timeAchieved;
        public string? context;

        /// <summary>Rises with every update of any board.</summary>
        public long sequence;

        public Place Place => new(score, sequence);

        public LeaderboardEntry ToEntry() => new(score, timeAchieved, context is null ? null : Json.ParseObject(context));
    }
}
