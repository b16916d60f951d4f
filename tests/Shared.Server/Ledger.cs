/// <summary>
/// A player feature for testing saves. It keeps one count in two blocks, each with entries that follow from the count, so
/// a profile that was saved in part, or damaged, fails to import. One instance in each world holds its settings.
/// </summary>
public sealed class Ledger
{
    /// <summary>How many entries each of the two blocks holds.</summary>
    public int EntryCount { get; set; } = 20;

    /// <summary>Makes the import of the second block throw.</summary>
    public bool ImportFails { get; set; }

    /// <summary>Makes the export of the first block throw.</summary>
    public bool ExportFails { get; set; }

    /// <summary>Adds the feature to the players of a server's world.</summary>
    public static void AddToServer(World world)
    {
        using var current = world.Enter();
        world.Set(new ProfileBlockRegistry([.. KnownTypes.ThatAre<ProfileContainer>(), typeof(LedgerServer), typeof(LedgerCopy)]));
        world.Get<PlayerEntity>().CreateExtraComponents = static () => [new LedgerServer(), new LedgerCopy()];
    }

    /// <summary>Adds the feature to the player of a client's world.</summary>
    public static void AddToClient(World world) => world.Get<PlayerEntity>().CreateExtraComponents = static () => [new LedgerClient()];

    internal static Ledger Current => World.Current.Get<Ledger>();

    internal static int Read(SimpleJsonReader? reader)
    {
        if (reader is null)
            return 0;
        var count = reader.GetProperty<int>("count");
        var entries = new Dictionary<int, int>();
        reader.GetPropertyAsDictionary("entries", entries);
        return entries.All(entry => entry.Value == entry.Key + count) ? count : throw new InvalidDataException("A ledger block is damaged");
    }

    internal static void Write(SimpleJsonWriter writer, int count)
    {
        writer.AddProperty("count", count);
        writer.AddPropertyDictionary(
            "entries",
            Enumerable.Range(0, Current.EntryCount).Select(key => KeyValuePair.Create(key, key + count))
        );
    }
}

[ProfileBlock("Ledger", 1)]
[NetworkSyncId("Ledger")]
public sealed class LedgerServer : ProfileContainerNetworkBehaviour
{
    private readonly SyncValueInt count = new();

    [AutoWired]
    private readonly SessionComponent session = null!;

    /// <summary>Setting it asks for no save.</summary>
    public int Count
    {
        get => count.Value;
        set => count.Value = value;
    }

    public override void ImportState(SimpleJsonReader? reader) => Count = Ledger.Read(reader);

    public override void ExportState(SimpleJsonWriter writer) =>
        Ledger.Write(writer, Ledger.Current.ExportFails ? throw new InvalidOperationException("The export fails") : Count);

    [NetworkRPC]
    public void AddOne()
    {
        Count++;
        session.RequestSave();
    }
}

[ProfileBlock("LedgerCopy", 1)]
public sealed class LedgerCopy : ProfileContainerComponent
{
    [AutoWired]
    private readonly LedgerServer original = null!;

    public override void ImportState(SimpleJsonReader? reader)
    {
        if (Ledger.Current.ImportFails || Ledger.Read(reader) != original.Count)
            throw new InvalidDataException("The two ledger blocks differ");
    }

    public override void ExportState(SimpleJsonWriter writer) => Ledger.Write(writer, original.Count);
}

[NetworkSyncId("Ledger")]
public sealed class LedgerClient : NetworkBehaviour
{
    private readonly SyncValueInt count = new();

    public int Count => count.Value;

    public void AddOne() => NetworkRPC("AddOne");
}
