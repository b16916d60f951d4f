/// <summary>A bright line along the edge of a card, with a glow in <see cref="Graphic.Color"/> on both sides of it.</summary>
public sealed class CardEdgeGlow : Graphic
{
    private const float CornerRadius = 26;

    public CardEdgeGlow() => ReceivesPointer = false;

    /// <summary>Scales line, glow and corners. 1 suits a card that is 500 units wide.</summary>
    public float Unit { get; init; } = 1;

    protected override void Build(Mesh mesh)
    {
        var line = (Color32)Color.Lerp(Color, Color.White, 0.8f);
        RoundedOutline.AddRings(
            mesh,
            this.Rect.Local,
            CornerRadius * Unit,
            [
                Glow(-54, 0),
                Glow(-36, 0.14f),
                Glow(-20, 0.45f),
                Glow(-7, 0.9f),
                (-4 * Unit, line),
                (2 * Unit, line),
                Glow(5, 0.95f),
                Glow(14, 0.45f),
                Glow(CornerRadius, 0),
            ]
        );

        (float, Color32) Glow(float inset, float alpha) => (inset * Unit, (Color32)(Color with { A = alpha }));
    }
}
