using CardData;

/// <summary>
/// Saves with a profile which matches have been paid, and the experience that they gave. A payment that a crash undoes leaves
/// this history too, so a match that appears twice was really paid twice.
/// </summary>
[ProfileBlock("PaymentHistory", 1)]
[NetworkSyncId("PaymentHistory")]
public sealed class PaymentHistory : ProfileContainerNetworkBehaviour
{
    /// <summary>Separated by spaces.</summary>
    private readonly SyncString lobbyIds = new();

    [AutoWired]
    private readonly OnlineUserServer user = null!;

    private int paidXP;

    public override void ImportState(SimpleJsonReader? reader)
    {
        lobbyIds.Value = reader?.GetProperty<string>("lobbyIds") ?? "";
        paidXP = reader?.GetProperty<int>("paidXP") ?? 0;
    }

    public override void ExportState(SimpleJsonWriter writer)
    {
        writer.AddProperty("lobbyIds", lobbyIds.Value);
        writer.AddProperty("paidXP", paidXP);
    }

    protected override void OnStarted()
    {
        Object.Get<ActiveMatchPlayerServer>()!.OnMatchEndProcessed += Record;
        var xp = Enum.GetValues<Order>().Sum(user.GetOrderXpFull);
        if (xp != paidXP)
            Console.WriteLine($"{FaultServer.Damaged}{user.Puid} has {xp} XP but was paid {paidXP}");
    }

    private void Record(MatchEndDigest digest)
    {
        lobbyIds.Value += $" {digest.lobbyId!.id}";
        paidXP += PaymentLedger.CountXP(digest, user);
        Console.WriteLine($"{FaultServer.Paid}{user.Puid} {digest.lobbyId.id}");
    }
}

[NetworkSyncId("PaymentHistory")]
public sealed class PaymentHistoryClient : NetworkBehaviour
{
    private readonly SyncString lobbyIds = new();

    public string[] LobbyIds => lobbyIds.Value?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
