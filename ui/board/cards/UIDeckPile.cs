using static BoardParts;

/// <summary>A seat's deck: a stack of card backs that gets thinner as cards are drawn.</summary>
public sealed class UIDeckPile : Component
{
    public const float CardWidth = 96;

    private const int Layers = 5;
    private const int CardsPerLayer = 5;

    private readonly CoverImage[] backs = [.. Enumerable.Range(0, Layers).Select(static _ => CardBack(6))];
    private readonly CanvasGroup group = new();

    public float Alpha
    {
        get => group.Alpha;
        set => group.Alpha = value;
    }

    public SceneObject Build() =>
        new("Deck")
        {
            Rect = CardRect(CardWidth),
            Components = [this, group],
            Children = [.. backs.Select(static (back, i) => Place("Back", CardRect(CardWidth, 2 - i, i * 1.6f - 3), back))],
        };

    public void SetBack(Sprite sprite)
    {
        foreach (var back in backs)
            back.Sprite = sprite;
    }

    public void SetCount(int count)
    {
        var shown = Math.Clamp((count + CardsPerLayer - 1) / CardsPerLayer, 1, Layers);
        for (var i = 0; i < Layers; i++)
        {
            backs[i].Object.IsActive = i < shown;
            backs[i].Color = i == shown - 1 || i % 2 == 0 ? Color.White : new Color(0.6f, 0.6f, 0.6f);
        }
    }
}
