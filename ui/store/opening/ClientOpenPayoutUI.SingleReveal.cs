using System.Numerics;
using CardData;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <content>Revealing the rewards one by one, from one pile to another. Only <see cref="debugRevealsOneByOne"/> leads here.</content>
public sealed partial class ClientOpenPayoutUI
{
    private const float PileDistance = 170;
    private const float SingleRevealSeconds = 0.35f;

    /// <summary>The rewards that are not on the table yet, the lowest rarity on top.</summary>
    private readonly Stack<Reward> payoutRewards = [];
    private readonly Button rewardSourceStack = new() { Colors = null };
    private readonly Label rewardSourceStackCount = new();
    private readonly UICardSimple rewardTransitionCard = new();
    private readonly UICardSimple rewardTargetStackCard = new();
    private readonly Label rewardTargetStackText = new();
    private readonly Image rewardTargetStackCurrency = new() { KeepsAspect = true, ReceivesPointer = false };
    private readonly VFX_PrefabSpawner revealRewardVFX = VFX_PrefabSpawner.Create(PayoutEffects.Reveals()[0], spawnOnEnable: false);
    private readonly VFX_PrefabSpawner newCardVFX = VFX_PrefabSpawner.Create(PayoutEffects.LabelSparkle(), spawnOnEnable: false);
    private readonly VFX_PrefabSpawner maxCardVFX = VFX_PrefabSpawner.Create(PayoutEffects.LabelSparkle(), spawnOnEnable: false);
    private Image rewardSourceStackEffect = null!;
    private SceneObject rewardTargetStack = null!;
    private SceneObject rewardTargetStackFader = null!;
    private Animator singleRevealAnimator = null!;
    private Reward? activeReward;

    /// <summary>Keeps the <see cref="debugRewards"/> on a pile, from which each click reveals one.</summary>
    public bool debugRevealsOneByOne { get; set; }

    private static RectPlacement PileRect(float x) => Center(RewardStack.Width, RewardStack.Height, x, y: 16);

    private SceneObject BuildPiles()
    {
        var glow = Kit.Halo(Fill(-18), Color.White);
        rewardSourceStackEffect = glow.Get<Image>()!;
        rewardSourceStack.OnClick = RevealPayoutReward;
        var back = UICardSimple.Build(Fill(), new UICardSimple(), receivesPointer: false);
        var count = Kit.Count(At(0.5f, 0, 70, 34, y: -48), rewardSourceStackCount);
        var pile = new SceneObject("Body") { Rect = Fill(), Children = [glow, back, count] };

        var shade = new CoverImage
        {
            CornerRadius = 11,
            Color = new Color(0, 0, 0, 0.5f),
            ReceivesPointer = false,
        };
        rewardTargetStackFader = new SceneObject("Fader") { Rect = Fill(), Components = [shade] };
        rewardTargetStack = new SceneObject("Revealed") { Rect = PileRect(PileDistance) }.With(
            UICardSimple.Build(Fill(), rewardTargetStackCard, receivesPointer: false),
            rewardTargetStackFader,
            Kit.Title(rewardTargetStackText, Center(110, 40, y: 174), 30),
            new SceneObject("Currency") { Rect = Center(34, 34, x: 62, y: 174), Components = [rewardTargetStackCurrency] },
            PayoutEffects.Point("Label effect", 174, newCardVFX, maxCardVFX)
        );

        var moving = UICardSimple.Build(PileRect(0), rewardTransitionCard, receivesPointer: false).Hidden();
        var reveal = new Clip("RevealReward")
        {
            Tracks =
            [
                Tracks.Show(moving, (0, true), (SingleRevealSeconds, false)),
                Move(moving.Rect, (0, new Vector2(-PileDistance, 16)), (SingleRevealSeconds, new Vector2(PileDistance, 16), Ease.Out)),
            ],
            Events =
            [
                (0, RevealPayoutRewardStart),
                (SingleRevealSeconds / 2, RevealRewardVFX),
                (SingleRevealSeconds, RevealPayoutRewardComplete),
            ],
        };
        singleRevealAnimator = new Animator { Clips = [reveal] };
        return new SceneObject("Piles") { Rect = Fill(), Components = [singleRevealAnimator] }.With(
            Kit.Pressable("Pile", PileRect(-PileDistance), rewardSourceStack, pile),
            rewardTargetStack,
            moving,
            PayoutEffects.Point("Reveal effect", 16, revealRewardVFX)
        );
    }

    private void ResetPiles()
    {
        // This also ends a reveal that is running.
        singleRevealAnimator.Object.IsActive = false;
        payoutRewards.Clear();
        rewardTransitionCard.Object.IsActive = false;
        rewardTargetStack.IsActive = false;
    }

    private void ShowPiles()
    {
        singleRevealAnimator.Object.IsActive = true;
        rewardSourceStack.Object.IsActive = true;
        ShowWaitingRewards();
    }

    private void ShowWaitingRewards()
    {
        rewardSourceStackCount.Text = $"{payoutRewards.Count}";
        if (payoutRewards.TryPeek(out var next) && next.rewardType is CardAsset card)
            rewardSourceStackEffect.Color = card.rarity.TextColour();
    }

    private void RevealPayoutReward()
    {
        // Restarting the clip would skip the end of the reveal that is running.
        if (singleRevealAnimator.IsPlaying || !payoutRewards.TryPop(out activeReward))
            return;
        rewardTransitionCard.Asset = activeReward.rewardType as CardAsset;
        ShowWaitingRewards();
        singleRevealAnimator.Play("RevealReward");
    }

    private void RevealPayoutRewardStart() => rewardSourceStack.Object.IsActive = payoutRewards.Count > 0;

    private void RevealRewardVFX() => revealRewardVFX.TriggerSpawner();

    private void RevealPayoutRewardComplete()
    {
        var reward = activeReward!;
        var overflow = reward.isNew ? null : reward.overflowRewardType as PayoutAsset;
        rewardTargetStack.IsActive = true;
        rewardTargetStackCard.Asset = reward.rewardType as CardAsset;
        rewardTargetStackFader.IsActive = overflow is not null;
        rewardTargetStackCurrency.Object.IsActive = overflow is not null;
        rewardTargetStackText.Text = "";
        if (reward.isNew)
        {
            rewardTargetStackText.Text = "NEW!";
            AudioManager.Instance.PlaySound2D("NewCard", 1);
            newCardVFX.TriggerSpawner();
        }
        else if (overflow is not null)
        {
            rewardTargetStackText.Text = $"+{reward.overflowQuantity}";
            rewardTargetStackCurrency.Sprite = World.Get<UISprites>()[overflow.icon];
            AudioManager.Instance.PlaySound2D("MaxCard", 1);
            maxCardVFX.TriggerSpawner();
        }

        if (payoutRewards.Count == 0)
            SetButtonStates(closePayout: true);
    }
}
