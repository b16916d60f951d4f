/// <summary>Gives the <see cref="VFX_PrefabSpawner"/> on the same object the effect that matches a card's rarity.</summary>
public sealed class VFX_PrefabSpawner_RarityReplacer : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(VFX_PrefabSpawner_RarityReplacer));

    /// <summary>Indexed by <see cref="RarityVfxIndex"/>.</summary>
    public Template?[] RarityVFX = [];

    private VFX_PrefabSpawner? vfxSpawner;

    public static int RarityVfxIndex(CardAsset.Rarity rarity) =>
        rarity switch
        {
            CardAsset.Rarity.Uncommon => 1,
            CardAsset.Rarity.Rare => 2,
            CardAsset.Rarity.Mythic => 3,
            _ => 0,
        };

    /// <summary>Uses the rarity of the <see cref="UICardSimple"/> on the same object, which must show a card.</summary>
    public void Setup()
    {
        var card = Object.Get<UICardSimple>()?.Asset ?? throw new InvalidOperationException($"{Object} shows no card");
        Setup(card.rarity);
    }

    public void Setup(CardAsset.Rarity rarity)
    {
        vfxSpawner = Object.Get<VFX_PrefabSpawner>();
        SetRarityVFX(RarityVFX, RarityVfxIndex(rarity), prefabIndex: 0);
    }

    /// <summary>Replaces the template of one entry. It does not trigger the spawner.</summary>
    public void SetRarityVFX(Template?[] templates, int rarityIndex, int prefabIndex)
    {
        if (vfxSpawner == null)
            logger.LogWarning($"{Object}, couldn't find vfx spawner: ");
        else if (templates.ElementAtOrDefault(rarityIndex) is not { } template)
            logger.LogWarning("Attempt to set rarity VFX on card failed");
        else if (vfxSpawner.PrefabList?.ElementAtOrDefault(prefabIndex) is not { } entry)
            logger.LogWarning("Prefab could not be replaced, index does not exist");
        else
            entry.m_Prefab = template;
    }
}
