using System.Numerics;

/// <summary>Fades the content of a <see cref="ScrollView"/> out at each edge beyond which there is more of it.</summary>
internal sealed class ScrollFade : Component
{
    private const float FadeLength = 28;

    public required ScrollView View { get; init; }

    public required RectMask Mask { get; init; }

    protected override void OnEnabled() => Stage.Of(World).Updating += Follow;

    protected override void OnDisabled() => Stage.Of(World).Updating -= Follow;

    private void Follow()
    {
        var hidden = View.Window.Size / View.VisibleShare - View.Window.Size;
        var position = View.NormalisedPosition;
        var before = Limit(hidden * position);
        var after = Limit(hidden * (Vector2.One - position));
        Mask.Fade = View.IsVertical ? new Edges(0, after.Y, 0, before.Y) : new Edges(before.X, 0, after.X, 0);

        static Vector2 Limit(Vector2 length) => Vector2.Round(Vector2.Clamp(length, Vector2.Zero, new Vector2(FadeLength)));
    }
}
