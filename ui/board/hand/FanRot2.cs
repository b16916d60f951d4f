using System.Numerics;

/// <summary>
/// Lays a hand out as a fan. Each child of <see cref="m_rotroot"/> is an arm that turns about the centre of a wheel far
/// below the screen and carries a card at its end. Angles are degrees, positive to the left.
/// </summary>
public sealed class FanRot2 : Component
{
    /// <summary>Up to this many cards are spread around the middle.</summary>
    private const int MaxCentredCards = 7;

    private const float SpreadPerCard = 0.66875f;
    private const float MaxSpread = 5.35f;
    private const float WideGap = 3.1f;
    private const float MaxWideSpread = 7.6f;

    public required SceneObject m_rotroot;
    public float m_startang = 5.43f;
    public float m_gap = 1.55f;
    public float m_radius = 3500;
    public bool m_useLT8Layouting = true;

    /// <summary>Spreads a small hand so far that its cards do not overlap, for dialogs in which they are compared.</summary>
    public bool IsWide { get; set; }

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
        var spread = IsWide ? Math.Min(WideGap * (count - 1) / 2, MaxWideSpread) : Math.Min(SpreadPerCard * count, MaxSpread);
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
