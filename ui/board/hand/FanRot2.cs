using System.Numerics;

/// <summary>
/// Lays a hand out as a fan. Each child of <see cref="m_rotroot"/> is an arm that turns about the centre of a wheel far
/// below the screen and carries a card at its end. Angles are degrees, positive to the left.
/// </summary>
public sealed class FanRot2 : Component
{
    /// <summary>Up to this many cards are spread around the middle.</summary>
    private const int MaxCentredCards = 7;

    public required SceneObject m_rotroot;
    public bool m_useLT8Layouting = true;

    /// <summary>
    /// Spreads a small hand over the whole width, for dialogs in which its cards are compared. Otherwise the fan ends where the
    /// player's hand fades out, and up to five cards can be read.
    /// </summary>
    public bool IsWide { get; set; }

    /// <summary>The length of an arm.</summary>
    public float m_radius => IsWide ? 7000 : 5600;

    /// <summary>The angle of the first card of a hand that scrolls.</summary>
    public float m_startang => IsWide ? 2.715f : 3.69f;

    /// <summary>The angle between two cards of a hand that scrolls.</summary>
    public float m_gap => IsWide ? 0.775f : 1.054f;

    private float MaxCentredGap => IsWide ? 1.55f : 1.84f;

    private float MaxCentredSpread => IsWide ? 3.8f : m_startang;

    /// <summary>The rectangle of an arm: its pivot is the centre of the wheel, its upper edge that of the card.</summary>
    public static RectPlacement ArmRect() => new() { Pivot = new Vector2(0.5f, 0), SizeDelta = Vector2.Zero };

    /// <summary>The angle of one of <paramref name="count"/> arms spread evenly from +spread to -spread.</summary>
    public static float SpreadAngle(int index, int count, float spread) =>
        count > 1 ? UIHelpers.Remap(index, 0, count - 1, spread, -spread) : 0;

    public void Layout()
    {
        var count = UIHelpers.CountActiveChildren(m_rotroot);
        if (count <= MaxCentredCards && m_useLT8Layouting)
        {
            LayoutLT8(count);
            return;
        }

        for (var i = 0; i < count; i++)
            PlaceArm(i, m_startang - i * m_gap);
    }

    public void LayoutLT8(int count)
    {
        var spread = Math.Min(MaxCentredGap * (count - 1) / 2, MaxCentredSpread);
        for (var i = 0; i < count; i++)
            PlaceArm(i, SpreadAngle(i, count, spread));
    }

    private void PlaceArm(int index, float angle)
    {
        var arm = m_rotroot.Children[index];
        arm.Rect.Height = m_radius;
        arm.Get<UIUpdateFanCardRotation>()!.TurnTo(angle);
    }
}
