using System.Numerics;
using static Engine.UI.Rects;

/// <summary>Rays and glows behind the rewards, which fade in and out as one.</summary>
internal sealed class PayoutSpotlight
{
    private readonly CanvasGroup group = new() { BlocksPointer = false };

    private PayoutSpotlight(string name, params SceneObject[] lights)
    {
        Object = new(name)
        {
            Rect = Center(0, 0),
            Components = [group],
            Children = lights,
        };
        Strength = 0;
    }

    public SceneObject Object { get; }

    /// <summary>From 0 to 1. The rays also lengthen with it.</summary>
    public float Strength
    {
        get => group.Alpha;
        set
        {
            group.Alpha = value;
            Object.IsActive = value > 0;
            Object.Placement.LocalScale = new Vector3(float.Lerp(0.6f, 1, value));
        }
    }

    /// <summary>Behind the closed pack.</summary>
    public static PayoutSpotlight Closed() =>
        new(
            "Pack light",
            Rays(1100, "#FFB858A0", degrees: 0),
            Rays(800, "#50C0FF70", degrees: 40),
            Kit.Glow(Center(760, 820), Color32.Parse("#FF9A4080")),
            Sparkles(Palette.Gold, perSecond: 16),
            Sparkles(PayoutEffects.Ice, perSecond: 10)
        );

    /// <summary>Behind the rewards once they lie on the table.</summary>
    public static PayoutSpotlight Calm() =>
        new("Reward light", Rays(1000, "#C890FFCC", degrees: 12), Kit.Glow(Center(600, 700), Color32.Parse("#FFC8F099")));

    public static PayoutSpotlight Rare() =>
        new(
            "Rare light",
            Rays(1300, "#FFA830", degrees: 20),
            Rays(950, "#FFE08A", degrees: 95),
            Kit.Glow(Center(700, 820), Color32.Parse("#FFB040D0"))
        );

    public static PayoutSpotlight Mythic() =>
        new(
            "Mythic light",
            Rays(1900, "#B040FFE6", degrees: 12),
            Rays(1500, "#20B8F0E6", degrees: 73),
            Rays(1300, "#FF50B8B0", degrees: 200),
            Rays(1100, "#FFD060", degrees: 140),
            Kit.Glow(Center(760, 900), Color32.Parse("#FFC8F0C0")),
            Kit.Glow(Center(900, 110, y: -266), Color32.Parse("#FF9CE0CC"))
        );

    public void MoveTo(Vector2 position) => Object.Rect.AnchoredPosition = position;

    private static SceneObject Rays(float size, string color, float degrees)
    {
        var holder = new SceneObject("Turned") { Rect = Center(size, size), Children = [Shades.Rays(Fill(), Color32.Parse(color))] };
        holder.Placement.LocalRotation = Quaternion.FromEuler(0, 0, degrees);
        return holder;
    }

    private static SceneObject Sparkles(Color color, float perSecond) =>
        PayoutEffects.Point("Sparkles", 0, ParticlePresets.Sparkle(color, new Vector2(760, 540), perSecond));
}
