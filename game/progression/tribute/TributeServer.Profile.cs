using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <content>The saved and the mirrored state.</content>
public sealed partial class TributeServer
{
    private readonly SyncValueInt tributePoints = new();
    private readonly SyncValueInt numDifferentMyTributeCards = new();
    private readonly SyncValueInt numDifferentOtherTributeCards = new();
    private readonly SyncValueInt totalMyTributeCardScans = new();
    private readonly SyncValueInt totalOtherTributeCardScans = new();
    private readonly SyncValueInt lastBoosterTarget = new();
    private readonly SyncValueInt nextBoosterTarget = new();
    private readonly SyncValueBool willGiveBoosterPackNext = new();
    private readonly SyncValueInt referralPoints = new();
    private readonly SyncValueInt referralRewardGrantedBits = new();
    private bool isSafeToGiveRewards;
    private int savedTributePointCalculatorVersion;
    private ulong mostScannedTag;
    private int mostScannedCount;

    /// <summary>When this player scanned the card of the player who referred them, in Unix milliseconds. Only stored.</summary>
    private long referralScanDoneAt;
    private string? referredByAccountId;

    /// <summary>Version 1 paid referral rewards without recording them, so those that were reached count as paid.</summary>
    [UpversionTrigger(1, 2)]
    public static JContainer Upversion1To2(JContainer data)
    {
        var referrals = data.GetValueOrDefault<int>("referralPoints");
        var reached = TributeConfig.Instance.ReferralRewards.Where(reward => referrals >= reward.Referrals);
        data["referralRewardGrantedBits"] = reached.Sum(static reward => reward.Bit);
        return data;
    }

    public void ImportState(SimpleJsonReader? reader)
    {
        if (reader is not null)
        {
            isSafeToGiveRewards = reader.GetPropertyOrDefault<bool>("isSafeToGiveRewards");
            tributePoints.Value = reader.GetPropertyOrDefault<int>("tributePoints");
            savedTributePointCalculatorVersion = reader.GetPropertyOrDefault<int>("savedTributePointCalculatorVersion");
            totalMyTributeCardScans.Value = reader.GetPropertyOrDefault<int>("totalMyTributeCardScans");
            totalOtherTributeCardScans.Value = reader.GetPropertyOrDefault<int>("totalOtherTributeCardScans");
            numDifferentMyTributeCards.Value = reader.GetPropertyOrDefault<int>("numDifferentMyTributeCards");
            numDifferentOtherTributeCards.Value = reader.GetPropertyOrDefault<int>("numDifferentOtherTributeCards");
            mostScannedTag = reader.GetPropertyOrDefault<ulong>("mostScannedTag");
            mostScannedCount = reader.GetPropertyOrDefault<int>("mostScannedCount");
            referralScanDoneAt = reader.GetPropertyOrDefault<long>("referralScanDoneAt");
            referredByAccountId = reader.GetPropertyOrDefault<string?>("referredByAccountId");
            referralPoints.Value = reader.GetPropertyOrDefault<int>("referralPoints");
            referralRewardGrantedBits.Value = reader.GetPropertyOrDefault<int>("referralRewardGrantedBits");
        }
        UpdateBoosterTargets();
    }

    public void ExportState(SimpleJsonWriter writer)
    {
        writer.AddProperty("isSafeToGiveRewards", isSafeToGiveRewards);
        writer.AddProperty("tributePoints", tributePoints.Value);
        writer.AddProperty("savedTributePointCalculatorVersion", savedTributePointCalculatorVersion);
        writer.AddProperty("totalMyTributeCardScans", totalMyTributeCardScans.Value);
        writer.AddProperty("totalOtherTributeCardScans", totalOtherTributeCardScans.Value);
        writer.AddProperty("numDifferentMyTributeCards", numDifferentMyTributeCards.Value);
        writer.AddProperty("numDifferentOtherTributeCards", numDifferentOtherTributeCards.Value);
        writer.AddProperty("mostScannedTag", mostScannedTag);
        writer.AddProperty("mostScannedCount", mostScannedCount);
        writer.AddProperty("referralScanDoneAt", referralScanDoneAt);
        writer.AddProperty("referredByAccountId", referredByAccountId);
        writer.AddProperty("referralPoints", referralPoints.Value);
        writer.AddProperty("referralRewardGrantedBits", referralRewardGrantedBits.Value);
    }
}
