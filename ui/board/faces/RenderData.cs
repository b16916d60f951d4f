using System.Numerics;

/// <summary>What a card's face shows, calculated once for each definition. Lane cards read their corners from it.</summary>
public sealed class RenderData
{
    /// <summary>The card's id, the show flags, 0, and two words that tell how a card on the table draws its corners.</summary>
    public required int[] m_dat { get; init; }

    /// <summary>One for each keyword: the middle of its box, then its width and height, from the middle of the rules text.</summary>
    public Vector4[]? m_boxdata { get; internal set; }

    /// <summary>Entries of <see cref="Keywords"/>, in the order of the text.</summary>
    public byte[]? m_keyworddata { get; init; }

    /// <summary>The rules text with its keywords in brackets.</summary>
    public required string m_desc { get; init; }

    public int ID => m_dat[0];

    /// <summary>Bit i shows the i-th object of a <see cref="UI3DCard"/>.</summary>
    public int ShowFlags => m_dat[1];
}

/// <summary>
/// The render data of all cards, in the order of the card set. It is calculated on first use, because a stored table would be
/// outdated by every change to a card.
/// </summary>
public sealed class CardRenderData : ScriptableConfig<CardRenderData, RenderData>
{
    private Dictionary<int, int>? m_assetdict;

    public CardRenderData() => data = CardRenderHelpers.BuildRenderData();

    public static new CardRenderData Instance => World.Current.Get<CardRenderData>();

    /// <summary>Returns a card's render data, or that of the first card if the id is unknown.</summary>
    public static RenderData GetCardRenderData(int assetID)
    {
        var table = Instance;
        return table.data[(table.m_assetdict ?? table.CreateDictionary()).GetValueOrDefault(assetID)];
    }

    public static List<int> GetCardList() => [.. Instance.data.Select(static record => record.ID)];

    public void SetData(RenderData[] records)
    {
        data = records;
        m_assetdict = null;
    }

    public void SetBoxData(int assetID, Vector4[] boxes) => GetCardRenderData(assetID).m_boxdata = boxes;

    private Dictionary<int, int> CreateDictionary() =>
        m_assetdict = data.Index().ToDictionary(static record => record.Item.ID, static record => record.Index);
}
