using System.Numerics;

/// <summary>Shows a mission, the countdown to the next one, or a locked place. This file holds its state.</summary>
public sealed partial class UIMissionSlot : Component
{
    private const double WarningSeconds = 60;

    private TimeSpan? nextMissionTimerInitialVal;

    /// <summary>By the server's clock, which can jump.</summary>
    private DateTime nextMissionTimerStart;

    /// <summary>Null while the slot is empty.</summary>
    public ActiveMission? activeMission { get; private set; }

    /// <summary>Runs when the player asks how to unlock the slot.</summary>
    public Action? OnUnlockInfoClicked { get; init; }

    /// <summary>Formats the time left. Once it is negative, the text blinks every second.</summary>
    public static string FormatTimeLeft(TimeSpan left)
    {
        if (left < TimeSpan.Zero)
            return long.IsOddInteger((long)Math.Floor(left.TotalSeconds)) ? "00:00:00" : "";
        var time = $"{left.Hours:00}:{left.Minutes:00}:{left.Seconds:00}";
        return left.Days > 0 ? $"{left.Days}d {time}" : time;
    }

    public void Show() => Object.IsActive = true;

    public void Hide() => Object.IsActive = false;

    /// <param name="nextMissionTime">The time until an empty, unlocked slot is filled, or null for no countdown.</param>
    public void Configure(bool isUnlocked, TimeSpan? nextMissionTime, ActiveMission? activeMission, bool isNew)
    {
        if (activeMission?.missionType != this.activeMission?.missionType)
            ResetLook();
        this.activeMission = activeMission;
        activeMissionPanel.IsActive = activeMission is not null;
        unlockedBackground.IsActive = activeMission is null && isUnlocked;
        lockedBackground.IsActive = activeMission is null && !isUnlocked;
        nextMissionTimerInitialVal = unlockedBackground.IsActive ? nextMissionTime : null;
        nextMissionTimerPanel.IsActive = nextMissionTimerInitialVal is not null;
        nextMissionTimerStart = LocalPlayer.ServerUtcNow;
        UpdateTimerText();
        if (activeMission is null)
            return;

        ShowMission(activeMission);
        if (isNew)
            animator.Play("NewMission");
    }

    public void UpdateTimerText()
    {
        if (nextMissionTimerInitialVal is not { } initial)
            return;
        var left = initial - (LocalPlayer.ServerUtcNow - nextMissionTimerStart);
        nextMissionTimerText.Text = FormatTimeLeft(left);
        nextMissionTimerText.Color = left.TotalSeconds <= WarningSeconds ? Palette.Warning : Palette.Number;
    }

    /// <summary>Adds a copy of each reward, which reads "+ amount", in its place. The caller destroys the copies.</summary>
    public List<UIMissionSlotReward> CopyRewards()
    {
        List<UIMissionSlotReward> copies = [];
        foreach (var original in rewards.Where(static reward => reward.Object.IsActive))
        {
            var copy = new UIMissionSlotReward();
            completedMissionRewardPopup.Add(copy.Build());
            copy.Refresh(original.reward);
            copy.rewardAmountText.Text = $"+ {original.reward.rewardAmount}";
            copies.Add(copy);
        }
        UIMissionSlotReward.Arrange(copies);
        return copies;
    }

    protected override void OnUpdate() => UpdateTimerText();

    protected override void OnDisabled()
    {
        nextMissionTimerInitialVal = null;
        ResetLook();
    }

    /// <summary>Undoes what clips and flights have changed.</summary>
    private void ResetLook()
    {
        animator.Play("Rest");
        Placement.LocalScale = Vector3.One;
    }

    private void ShowMission(ActiveMission mission)
    {
        var type = mission.missionType;
        art.CardID = type.artCardId;
        activeMissionTitle.Text = type.title.ToUpperInvariant();
        activeMissionDescription.Text = type.description.ToUpperInvariant();
        activeMissionProgress.Text = $"{mission.progressCount}/{type.targetAmount}";
        progressBar.Value = (float)mission.progressCount / Math.Max(1, type.targetAmount);

        foreach (var reward in rewards)
            reward.Object.IsActive = false;
        foreach (var (item, reward) in rewards.Zip(type.rewards))
            item.Refresh(reward);
        UIMissionSlotReward.Arrange([.. rewards.Take(type.rewards.Length)]);
    }
}
