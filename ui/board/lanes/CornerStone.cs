using System.Numerics;
using CardData;
using static BoardParts;

/// <summary>One corner of a <see cref="UIBuffLaneCard"/>: a stone with a number. It is larger and glows at the top left.</summary>
public sealed class CornerStone : Component
{
    private const float Size = 48;
    private const float FromCentre = UIBuffLaneCard.Size / 2 - Size / 2 + 5;
    private const float LiveGrowth = 0.16f;
    private const float SpentBrightness = -0.64f;
    private const float FlareSeconds = 0.25f;

    // The layout of a corner word in RenderData.
    private const int DigitMask = 127;
    private const int KindShift = 7;
    private const int ImageShift = 9;
    private const int ImagesPerKind = 7;
    private const int FixedKind = 1;

    /// <summary>Clockwise from the top left.</summary>
    private static readonly Vector2[] Corners = [new(-1, 1), new(1, 1), new(1, -1), new(-1, -1)];

    private readonly Image stone = new() { ReceivesPointer = false };
    private readonly Image digit = new() { ReceivesPointer = false };
    private readonly Image glow = Decoration("outline-card", Color32.Parse("#FFC860"));
    private readonly UmBongo[] effects = [new(), new()];
    private readonly Sprite?[] spritesByPosition = new Sprite?[Corners.Length];
    private bool isCorner;
    private bool mayGlow;

    /// <summary>1 at the top left, 0 from a quarter turn away.</summary>
    private float liveness;
    private float flare;

    public Order Order { get; private set; }

    public SceneObject Build() =>
        new("Corner")
        {
            Rect = Rects.Center(Size, Size),
            Components = [this],
            Children =
            [
                Halo(glow, reach: 17),
                Place("Stone", Rects.Fill(), stone, effects[0]),
                Place("Digit", Rects.Fill(3), digit, effects[1]),
            ],
        };

    public void Hide() => Object.IsActive = false;

    /// <summary>Shows the corner that a word of <see cref="RenderData"/> describes. Returns false if the card has no such corner.</summary>
    public bool SetSprites(int word, bool hasDigit, Order? orderOverride)
    {
        var kind = word >> KindShift & 3;
        Order = orderOverride ?? (Order)((word >> ImageShift & 31) % ImagesPerKind);
        isCorner = kind != 0;
        if (isCorner)
            Show(turns: kind != FixedKind, hasDigit ? UIHelpers.GetBuffCardSprite(word & DigitMask) : null, signScale: 1);
        return isCorner;
    }

    /// <summary>For a card without corners: shows the icon of its type.</summary>
    public void ShowIcon(Sprite icon) => Show(turns: false, icon, signScale: 0.68f);

    /// <param name="position">In quarter turns clockwise from the top left; between two corners it is on the edge.</param>
    public void MoveTo(float position)
    {
        position = (position % 4 + 4) % 4;
        var from = (int)position % 4;
        this.Rect.AnchoredPosition = Vector2.Lerp(Corners[from], Corners[(from + 1) % 4], position - (int)position) * FromCentre;
        stone.Sprite = spritesByPosition[(int)MathF.Round(position) % 4];
        liveness = isCorner ? Math.Max(0, 1 - Math.Min(position, 4 - position)) : 0;
        UpdateGlow();
    }

    public void SetLight(float brightness, float saturation, bool isSpent)
    {
        // A card in limbo is pale all over, its spent corners too.
        var isDark = isSpent && brightness <= 0;
        foreach (var effect in effects)
            effect.SetLight(isDark ? SpentBrightness : brightness, isDark ? 0.35f * saturation : saturation);
        mayGlow = !isSpent && saturation > 0;
        UpdateGlow();
    }

    public void Flare() => flare = mayGlow ? 1 : 0;

    protected override void OnUpdate()
    {
        if (flare == 0)
            return;

        flare = flare.MoveTowards(0, Clock.Step / FlareSeconds);
        UpdateGlow();
    }

    private void Show(bool turns, Sprite? sign, float signScale)
    {
        for (var i = 0; i < spritesByPosition.Length; i++)
            spritesByPosition[i] = LaneSprites.Stone(Order, turns, i);
        digit.Sprite = sign;
        digit.Object.IsActive = sign is not null;
        digit.Placement.LocalScale = new Vector3(signScale);
        Object.IsActive = true;
    }

    private void UpdateGlow()
    {
        Placement.LocalScale = new Vector3(1 + LiveGrowth * liveness + 0.3f * flare);
        glow.ShowIn(glow.Color with { A = mayGlow ? liveness : 0 });
    }
}
