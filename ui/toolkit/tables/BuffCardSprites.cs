using CardData;

/// <summary>The sprites of cards on the board.</summary>
public sealed class BuffCardSprites : SpriteTable<BuffCardSprites>
{
    private const int XIndex = 49;

    public string[] m_FamilySprites = [];
    public string[] m_WaveSprites = [];

    /// <summary>
    /// 0 to 20: top left corner stones by order (plain, fixed, turning). 21 and 28: ability usable and not usable. 35 and 36: the
    /// shapes of a turning and a fixed stone, to be tinted dark. 44 to 46: outlines. 48: stacked cards. 49: "X". 50 + n: the number n.
    /// </summary>
    public new Sprite this[int index] =>
        index < XIndex ? base[index] : World.Current.Get<NumberSprites>()[index == XIndex ? "X" : $"{index - XIndex - 1}"];

    /// <summary>By <see cref="CardFamily"/>, from the first real one.</summary>
    public Sprite Family(int index) => Find(m_FamilySprites[index]);

    /// <summary>From the second wave on; the first bears no sign.</summary>
    public Sprite Wave(int index) => Find(m_WaveSprites[index]);
}
