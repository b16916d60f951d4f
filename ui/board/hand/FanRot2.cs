using System.Numerics;

/// <summary>
/// Lays a hand out as a fan. Each child of <see cref="m_rotroot"/> is an arm that turns about the centre of a wheel far
/// below the screen and carries a card at its end. Angles are degrees, positive to the left.
/// </summary>
public sealed class FanRot2 : Component
{
    /// <summary>The length of an arm.</summary>
    public const float m_radius = 7000;

    /// <summary>The angle between two cards of a large hand.</summary>
    public const float m_gap = 0.82f;

    /// <summary>Up to this many cards are spread around the middle.</summary>
    private const int MaxCentredCards = 7;

    public required SceneObject m_rotroot;
    public bool m_useLT8Layouting = true;

    /// <summary>
    /// Spreads a small hand over the whole width, for dialogs in which its cards are compared. Otherwise up to five cards can be read.
    /// </summary>
    public bool IsWide { get; set; }

    /// <summary>The angle at which the first card touches the left edge of the viewport.</summary>
    public float m_startang => ToDegrees((this.Rect.Width - CustomScroller.CardWidth) / 2 + m_rotroot.Rect.AnchoredPosition.X);

    private float MaxCentredGap => IsWide ? 1.55f : 1.472f;

    private float MaxCentredSpread => IsWide ? 3.8f : 2.952f;

    /// <summary>The rectangle of an arm: its pivot is the centre of the wheel, its upper edge that of the card.</summary>
    public static RectPlacement ArmRect() => new() { Pivot = new Vector2(0.5f, 0), SizeDelta = Vector2.Zero };

    /// <summary>The angle of one of <paramref name="count"/> arms spread evenly from +spread to -spread.</summary>
    public static float SpreadAngle(int index, int count, float spread) =>
        count > 1 ? UIHelpers.Remap(index, 0, count - 1, spread, -spread) : 0;

    /// <summary>Returns the angle that a distance takes up on the wheel's rim.</summary>
    public static float ToDegrees(float distance) => distance / m_radius * 180 / MathF.PI;

    public void Layout()
    {
        var count = UIHelpers.CountActiveChildren(m_rotroot);
        if (count <= MaxCentredCards && m_useLT8Layouting)
        {
            LayoutLT8(count);
            return;
        }

        var start = Math.Min(m_gap * (count - 1) / 2, m_startang);
        for (var i = 0; i < count; i++)
            PlaceArm(i, start - i * m_gap);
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
