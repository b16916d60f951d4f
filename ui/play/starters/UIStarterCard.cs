using System.Numerics;
using CardData;
using static Engine.UI.Rects;

/// <summary>
/// One card of a starter deck with the number of its copies. It leaves a trail in the colour of its rarity when it flies.
/// </summary>
public sealed class UIStarterCard : Component
{
    private readonly Label cardNumberText = new();
    private readonly UICardSimple cardRenderer = new() { m_HDRender = false };
    private readonly VFX_PrefabSpawner vfxSpawner = new() { PrefabList = [new()], IsEnabled = false };
    private readonly VFX_PrefabSpawner_RarityReplacer rarityReplacer = new()
    {
        RarityVFX = [.. Enum.GetValues<CardAsset.Rarity>().Select(CreateTrail)],
    };

    private Vector2 originalPosition;

    /// <summary>The card itself, for a clip to move. Flights move this component's object instead.</summary>
    public SceneObject Body { get; private set; } = null!;

    /// <summary>Null hides the slot.</summary>
    public CardAsset? Card
    {
        get => cardRenderer.Asset;
        set
        {
            cardRenderer.Asset = value;
            Object.IsActive = value is not null;
            if (value is not null)
                rarityReplacer.Setup(value.rarity);
        }
    }

    public int NumCards
    {
        get;
        set
        {
            field = value;
            cardNumberText.Text = $"x{value}";
        }
    }

    /// <param name="x">Of its middle, from the left.</param>
    /// <param name="y">Of its middle, from the top.</param>
    public SceneObject Build(float x, float y, float width, bool showsCount)
    {
        var face = UICardSimple.Build(Fill(), cardRenderer, receivesPointer: false);
        Body = new SceneObject("Body") { Rect = Fill(), Children = [Kit.Shadow(Fill(-12, -6, -12, -18)), face] };
        if (showsCount)
            Body.Add(Kit.Count(At(1, 0, 36, 22, 2, -18), cardNumberText));
        var rect = Around(x, y, width, width * 358 / 256);
        originalPosition = rect.AnchoredPosition;
        return new("Starter card")
        {
            Rect = rect,
            Components = [this, vfxSpawner, rarityReplacer],
            Children = [Body],
        };
    }

    /// <summary>Sets the seconds after which one of the effects starts.</summary>
    public void DelayVFX(int index, float delay) => vfxSpawner.PrefabList!.ElementAtOrDefault(index)?.m_Delay = delay;

    public void EnableVFX() => vfxSpawner.IsEnabled = true;

    public void StopVFX() => vfxSpawner.StopAllInstances();

    /// <summary>Hands the effects to the parent, where they fade out.</summary>
    public void DetachVFX()
    {
        vfxSpawner.Container = Object.Parent;
        vfxSpawner.DetachAllInstances();
    }

    protected override void OnDisabled()
    {
        vfxSpawner.IsEnabled = false;
        this.Rect.AnchoredPosition = originalPosition;
        Placement.LocalScale = Vector3.One;
    }

    private static Template CreateTrail(CardAsset.Rarity rarity) =>
        new(
            "Trail",
            () =>
                new SceneObject("Trail")
                {
                    Rect = Center(0, 0),
                    Components = [ParticlePresets.Trail(rarity.Colour()), new VFX_AutoDestroyParticle()],
                }
        );
}
