using CardData;

/// <summary>A table of pictures. Its file names pieces of the interface, and each is loaded when it is first shown.</summary>
public abstract class SpriteTable<T> : ScriptableConfig<T, string>
    where T : SpriteTable<T>
{
    public new Sprite this[int index] => Find(data[index]);

    protected static Sprite Find(string piece) => World.Current.Get<UISprites>()[piece];
}

/// <summary>By <see cref="Order"/>.</summary>
public sealed class OrderColours : ScriptableConfig<OrderColours, Color>;

public sealed class OrderIcons : SpriteTable<OrderIcons>;

/// <summary>Without the medal around them.</summary>
public sealed class OrderIconsPlain : SpriteTable<OrderIconsPlain>;

/// <summary>By <see cref="Element"/>.</summary>
public sealed class ElementIcons : SpriteTable<ElementIcons>;

/// <summary>By <see cref="CardAsset.Rarity"/>, for surfaces; the next one for letters.</summary>
public sealed class RarityColours : ScriptableConfig<RarityColours, Color>;

public sealed class RarityTextColours : ScriptableConfig<RarityTextColours, Color>;

/// <summary>By a hero's health, 0 to 35.</summary>
public sealed class HealthColours : ScriptableConfig<HealthColours, Color>;

/// <summary>The words on the buttons of a decision, by <see cref="CustomDialogButton"/>.</summary>
public sealed class DialogStrings : ScriptableConfig<DialogStrings, string>;

/// <summary>What cards on the board are dressed with.</summary>
public sealed class BuffCardSprites : SpriteTable<BuffCardSprites>
{
    public string[] m_FamilySprites = [];
    public string[] m_WaveSprites = [];

    /// <summary>By <see cref="CardFamily"/>, from the first real one.</summary>
    public Sprite Family(int index) => Find(m_FamilySprites[index]);

    /// <summary>From the second wave on; the first bears no sign.</summary>
    public Sprite Wave(int index) => Find(m_WaveSprites[index]);
}

public sealed class CardBackSprites : SpriteTable<CardBackSprites>;

public sealed class PlayMatSprites : ScriptableConfig<PlayMatSprites, PlayMatData>;

/// <param name="m_col">Tints the picture.</param>
/// <param name="picture">A scene.</param>
public sealed record PlayMatData(Color m_col, string picture)
{
    public Sprite m_sprite => World.Current.Get<UISprites>().Scene(picture);
}
