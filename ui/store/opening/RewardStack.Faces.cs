using System.Numerics;
using CardData;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <content>The back and the front.</content>
public sealed partial class RewardStack
{
    public const float Width = 210;
    public const float Height = 294;

    private const float CornerRadius = 11;

    private readonly UICardSimple rewardCard = new();
    private readonly VFX_PrefabSpawner revealRewardVfx = VFX_PrefabSpawner.Create(effect: null, spawnOnEnable: false);
    private readonly VFX_PrefabSpawner_RarityReplacer rarityVfxReplacer = new() { RarityVFX = PayoutEffects.Reveals() };
    private SceneObject rewardObjectBack = null!;
    private SceneObject rewardObjectFront = null!;
    private SceneObject effectBorders = null!;
    private Animator animator = null!;

    private static UISprites Sprites => World.Current.Get<UISprites>();

    /// <summary>Declares the stack for a reward. It is inactive until the pack has burst.</summary>
    public SceneObject SetupReward(Reward reward)
    {
        rewardData = reward;
        rewardCard.Asset = reward.rewardType as CardAsset;
        rewardRarity = reward.rewardType switch
        {
            CardAsset card => card.rarity,
            RarityUnlockAsset cosmetic and not Stamp => UnlockRarityToCardRarity(cosmetic.RarityLevel),
            _ => CardAsset.Rarity.Common,
        };

        rewardButton.OnClick = ShowReward;
        inspectButton.OnClick = InspectReward;
        effectBorders = BuildBorders(hasSparkles: true);
        effectBorders.IsActive = false;
        rewardObjectBack = BuildFace("Face down", rewardButton, effectBorders, Picture(Sprites["back"], Fill(), CornerRadius));
        rewardObjectBack.Add(new RewardStackPointerEnterHandler(this));

        var front = rewardCard.Asset is null ? BuildGenericFront() : UICardSimple.Build(Fill(), rewardCard, receivesPointer: false);
        rewardObjectFront = BuildFace("Face up", inspectButton, BuildBorders(hasSparkles: false), front);
        rewardObjectFront.IsActive = false;

        var flash = new CoverImage
        {
            CornerRadius = CornerRadius,
            Material = Material.Additive,
            ReceivesPointer = false,
            Alpha = 0,
        };
        var turning = new SceneObject("Turning")
        {
            Rect = Fill(),
            Children = [rewardObjectBack, rewardObjectFront, new("Flash") { Rect = Fill(), Components = [flash] }],
        };
        var swelling = new SceneObject("Swelling") { Rect = Fill(), Children = [turning, popupInfo.Build(reward)] };
        var effect = PayoutEffects.Point("Effect", 0, revealRewardVfx, rarityVfxReplacer);
        rarityVfxReplacer.Setup(rewardRarity);
        animator = new Animator { Clips = [.. CreateFlipClips(swelling, turning, flash)] };
        return new("Reward")
        {
            Rect = Center(Width, Height),
            IsActive = false,
            Components = [animator, this],
            Children = [effect, swelling],
        };
    }

    private static SceneObject Picture(Sprite? sprite, RectPlacement rect, float cornerRadius, Color? color = null) =>
        new("Picture")
        {
            Rect = rect,
            Components =
            [
                new CoverImage(sprite)
                {
                    CornerRadius = cornerRadius,
                    Color = color ?? Color.White,
                    ReceivesPointer = false,
                },
            ],
        };

    private static SceneObject BuildFace(string name, Button button, SceneObject borders, SceneObject picture)
    {
        var body = new SceneObject("Body") { Rect = Fill(), Children = [Kit.Shadow(Fill(-18, -8, -18, -32)), borders, picture] };
        var face = Kit.Pressable(name, Center(Width, Height), button, body);
        button.Colors = null;
        face.Get<ControlSound>()!.Sound = "";
        var response = face.Get<PointerResponse>()!;
        response.HoverScale = 1.04f;
        response.Brightness = 0;
        return face;
    }

    private static SceneObject BuildPayoutPicture(PayoutAsset payout) =>
        payout switch
        {
            AvatarIcon avatar => Kit.Avatar(Center(156, 156, y: 42), new CoverImage(avatar.GetSprite())),
            Playmat playmat => Picture(playmat.GetSprite(), Center(186, 140, y: 44), cornerRadius: 8),
            CardBack back => Picture(back.GetSprite(), Center(120, 168, y: 46), cornerRadius: 7),
            _ => Kit.Icon(payout.icon, Center(150, 160, y: 42)),
        };

    /// <summary>The glow that tells the rarity before the card turns.</summary>
    private SceneObject BuildBorders(bool hasSparkles)
    {
        SceneObject[] glows = rewardRarity switch
        {
            CardAsset.Rarity.Mythic =>
            [
                Halo(PayoutEffects.Violet, reach: 3.2f),
                Halo(PayoutEffects.Opal[2], reach: 1.9f, x: -7),
                Halo(Color32.Parse("#FF50C8"), reach: 1.7f, x: 7),
            ],
            CardAsset.Rarity.Rare => [Halo(Color32.Parse("#FF8C10C0"), reach: 2.6f), Halo(Color32.Parse("#FFB820"), reach: 1.4f)],
            CardAsset.Rarity.Uncommon => [Halo(Color32.Parse("#E8603CD0"), reach: 1.3f)],
            _ => [Halo(rewardRarity.TextColour() with { A = 0.35f }, reach: 0.8f)],
        };
        var edge = Picture(null, Fill(-2.5f), CornerRadius + 2, rewardRarity.TextColour());
        var borders = new SceneObject("Borders") { Rect = Fill(), Children = [.. glows, edge] };
        if (!hasSparkles || rewardRarity < CardAsset.Rarity.Rare)
            return borders;

        foreach (var color in rewardRarity == CardAsset.Rarity.Mythic ? PayoutEffects.Opal : [Palette.Gold])
            borders.Add(PayoutEffects.Point("Sparkles", 20, ParticlePresets.Sparkle(color, new Vector2(340, 470), perSecond: 22)));
        return borders;

        static SceneObject Halo(Color color, float reach, float x = 0)
        {
            const float edgeWidth = 18;
            var halo = Kit.Halo(Center(Width + 2 * edgeWidth * reach, Height + 2 * edgeWidth * reach, x), color);
            halo.Get<Image>()!.BorderScale = reach;
            return halo;
        }
    }

    /// <summary>The front of a reward that is no card: its picture, its name and what kind of thing it is.</summary>
    private SceneObject BuildGenericFront()
    {
        var color = rewardRarity.TextColour();
        var front = Picture(null, Fill(), CornerRadius, Palette.Panel);
        front.Add(Picture(Sprites.Scene("sanctum"), Top(230), CornerRadius, new Color(0.6f, 0.6f, 0.6f)));
        front.Add(Shades.Edge(FromTopLeft(0, 150, Width, 80), Shades.Side.Bottom, alpha: 0.9f));
        front.Add(Shades.Rays(Center(Width, Width, y: 42), color));
        front.Add(Kit.Glow(Center(230, 230, y: 42), color with { A = 0.6f }));
        if (rewardData.rewardType is not PayoutAsset payout)
            return front;

        var isCounted = payout.GetType() == typeof(CurrencyAsset);
        var rewardTitleText = new Label(isCounted ? $"{payout.frontFacingName} +{rewardData.quantity}" : payout.frontFacingName);
        var rewardRarityText = new Label(KindOf(payout));
        front.Add(BuildPayoutPicture(payout));
        front.Add(Kit.Name(rewardTitleText, FromTopLeft(10, 204, Width - 20, 36), 27, TextAlignment.MiddleCenter));
        front.Add(Kit.Tag(rewardRarityText, Center(150, 36, y: -116), "tag-dark"));
        rewardRarityText.Color = color;
        return front;
    }

    private static string KindOf(PayoutAsset payout) =>
        payout switch
        {
            BoosterPack => "Booster",
            LootChest => "Chest",
            AvatarIcon => "Avatar",
            Playmat => "Playmat",
            CardBack => "Card Back",
            Stamp => "Stamp",
            CurrencyAsset => payout.frontFacingName,
            _ => "Reward",
        };
}
