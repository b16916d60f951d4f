using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>
/// Leaderboards in the embedded database, one row for each entry. Higher scores rank first, and among equal scores the one that
/// was submitted first. Main thread only.
/// </summary>
/// <remarks>SQLite finds a rank only by counting rows, so the order of each board is also kept in memory.</remarks>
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

    /// <summary>Reads every row, so that no request has to.</summary>
    public LeaderboardStore()
    {
        foreach (var record in Table.All())
        {
            placesByBoard.GetOrCreate(record.leaderboardName).Add(record.Place);
            lastSequence = Math.Max(lastSequence, record.sequence);
        }
        foreach (var places in placesByBoard.Values)
            places.Sort(BoardOrder);
    }

    private DocStoreTable<LocalLeaderboardRecord> Table => db.Table<LocalLeaderboardRecord>(TableName);

    /// <summary>Replaces a player's entries on several boards, with one write to the disk.</summary>
    public void Update(string profileId, IEnumerable<KeyValuePair<string, LeaderboardEntry>> entriesByBoard)
    {
        var moves = new List<(string Board, Place? From, Place To)>();
        db.InTransaction(() =>
        {
            foreach (var (board, entry) in entriesByBoard)
            {
                var record = new LocalLeaderboardRecord
                {
                    leaderboardName = board,
                    profileId = profileId,
                    score = entry.Score,
                    timeAchieved = entry.TimeAchieved,
                    context = entry.ContextInfo?.ToString(Formatting.None),
                    sequence = ++lastSequence,
                };
                moves.Add((board, Table.Get(board, profileId)?.Place, record.Place));
                Table.Replace(record);
            }
        });

        // Only after the commit, so that a failed write leaves the orders as the rows are.
        foreach (var (board, from, to) in moves)
        {
            var places = placesByBoard.GetOrCreate(board);
            if (from is not null)
                places.RemoveAt(places.BinarySearch(from.Value, BoardOrder));
            places.Insert(~places.BinarySearch(to, BoardOrder), to);
        }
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
        // Every login submits the player's levels again. Waiting for the disk would take a third of the login's time.
        schema.MayLoseLastWrites = true;
        schema.EnsureTable<LocalLeaderboardRecord>(
            TableName,
            nameof(LocalLeaderboardRecord.leaderboardName),
            nameof(LocalLeaderboardRecord.profileId)
        );
        schema.EnsureIndex(TableName, isUnique: true, nameof(LocalLeaderboardRecord.sequence));
    }

    private List<Place> GetPlaces(string board) => placesByBoard.GetValueOrDefault(board) ?? [];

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
