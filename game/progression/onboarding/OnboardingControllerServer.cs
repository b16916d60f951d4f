using System.Globalization;
using Tarvel.Infrastructure;

/// <summary>
/// Starts a new player's missions, records how far they have come, and hands over the starter decks that they unlock. Its client
/// half is <see cref="OnboardingControllerClient"/>.
/// </summary>
[ProfileBlock("Onboarding", 1, 1)]
[NetworkSyncId("OnboardingController")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed class OnboardingControllerServer : NetworkBehaviour, ProfileContainer, IOnboardingProgress
{
    private readonly OnboardingConfig config = OnboardingConfig.Instance;
    private readonly SyncValueInt onboardingProgress = new();

    [AutoWired]
    private readonly MissionComponentServer missionComponent = null!;

    [AutoWired]
    private readonly InventoryServer inventory = null!;

    [AutoWired]
    private readonly CardLibraryServer cardLibrary = null!;

    [AutoWired]
    private readonly DeckListServer deckList = null!;

    [AutoWired]
    private readonly NewItemTrackerServer newItemTracker = null!;

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    /// <summary>How many of the steps in <see cref="RunOneTimeSteps"/> the profile has been through.</summary>
    private int newItemAdds;

    public bool IsOnboardingComplete => onboardingProgress.Value >= OnboardingConfig.FinalProgress;

    public TutorialMatch GetNextTutorialMatch() =>
        missionComponent.TryGetActiveMission(config.entryPointMission, out var mission)
            ? (TutorialMatch)(mission.progressCount + 1)
            : TutorialMatch.None;

    /// <summary>Must run after the import of the missions, which would drop the mission that is awarded here.</summary>
    public void ImportState(SimpleJsonReader? reader)
    {
        if (reader?.HasProperty("progress") == true)
        {
            onboardingProgress.Value = reader.GetProperty<int>("progress");
            newItemAdds = reader.HasProperty("newItemAdds") ? reader.GetProperty<int>("newItemAdds") : 1;
        }
        RunOneTimeSteps();
    }

    public void ExportState(SimpleJsonWriter writer)
    {
        writer.AddProperty("progress", onboardingProgress.Value);
        writer.AddProperty("newItemAdds", newItemAdds);
    }

    protected override void OnStarted()
    {
        missionComponent.onMissionCompleted += HandleMissionCompleted;
        inventory.OnUnlocked += HandleUnlocked;
    }

    private void RunOneTimeSteps()
    {
        if (newItemAdds < 1)
            missionComponent.AwardNewHiddenMission(config.entryPointMission);
        if (newItemAdds < 2)
        {
            newItemTracker.SetItemAsNew("ui", "itemcardinfo", "about");
            newItemTracker.SetItemAsNew("ui", "itemcardinfo", "found");
            newItemTracker.ViewSingleItemParams("ui", "itemcardinfo");
        }
        if (newItemAdds < 3)
            newItemTracker.SetItemAsNew("ui", "unalignedcardinfo");
        newItemAdds = 3;
    }

    private void HandleMissionCompleted(ActiveMission mission)
    {
        var missionType = mission.missionType;
        var index = Array.IndexOf(config.onboardingMissions, missionType);
        if (index < 0)
            return;
        if (onboardingProgress.Value < config.onboardingMissions.Length)
        {
            onboardingProgress.Value = index + 1;
            BIMessage.SendUserMessage("OnboardingProgress", sessionComponent, message => message.Add("progress", onboardingProgress.Value));
        }
        if (config.onboardingCompletionMissions.Contains(missionType))
            newItemTracker.SetItemAsNew("cmissions", missionType.id.ToString(CultureInfo.InvariantCulture));
        if (missionType == config.unlockDailyMissionsMission)
            missionComponent.UnlockDailyMissions(awardMissionsNow: false);
    }

    private void HandleUnlocked(UnlockAsset unlock)
    {
        if (unlock is not DeckUnlock deckUnlock)
            return;
        var deck = UserDeck.FromDeck(deckUnlock.deck);
        foreach (var card in deck.DeckAndHero)
            cardLibrary.AddDigitalCopy(card);
        deckList.SubmitGrantedDeck(
            deck,
            error =>
            {
                if (error != DeckConstructionError.None)
                    Logger.Log($"Failed to add deck from from unlock {unlock.PayoutId}");
            }
        );

        // The reply to a stored deck waits for the next sync, and a player who is logging out has none.
        if (deckList.AllDecks.Contains(deck))
            newItemTracker.SetItemAsNew("collections", "decks", deck.Id);
    }
}
