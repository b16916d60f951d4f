/// <summary>
/// Copies the tint of this object's graphic to other graphics, such as everything on a button. It runs last in each frame.
/// </summary>
public sealed class UITintMulticaster : Component
{
    private Color lastOriginalColour;
    private Color lastModifiedColour = new(float.NaN, 0, 0);

    public Graphic[] broadcastList = [];

    /// <summary>Whether transparency is replaced by a blend towards <see cref="alphaFadeColour"/>.</summary>
    public bool forceOpaque;

    public Color alphaFadeColour;

    protected override void OnEnabled() => Stage.Of(World).Updating += Broadcast;

    protected override void OnDisabled() => Stage.Of(World).Updating -= Broadcast;

    private void Broadcast()
    {
        if (Object.Get<Graphic>() is not { } own)
            return;
        // Skip a tint that this component wrote itself in the last frame.
        if (own.Tint != lastModifiedColour)
            lastOriginalColour = own.Tint;
        var tint = lastOriginalColour;
        if (forceOpaque)
            tint = Color.Lerp(tint, alphaFadeColour, (1 - tint.A) * alphaFadeColour.A) with { A = 1 };
        own.Tint = lastModifiedColour = tint;
        foreach (var other in broadcastList)
            other.Tint = tint;
    }
}
