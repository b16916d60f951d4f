using Tarvel.Infrastructure;

/// <summary>The player component that counts opened packs and chests towards missions.</summary>
public interface IPayoutMissions
{
    void UpdateMissionProgress(PayoutAsset openedPayout);
}
