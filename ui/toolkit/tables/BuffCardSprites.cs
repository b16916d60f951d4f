using CardData;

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
