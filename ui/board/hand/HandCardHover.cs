using System.Numerics;

/// <summary>Raises a hand card while the mouse rests on it: upright, larger, and in front of its neighbours.</summary>
/// <param name="order">The canvas of <paramref name="body"/>, which gets its own order while the card is raised.</param>
public sealed class HandCardHover(RectPlacement body, Canvas order) : Component, IPointerEnter, IPointerExit
{
    private const float RaiseSeconds = 0.14f;
    private const float Growth = 0.16f;

    /// <summary>The growing card's lower edge sinks a little, so that its upper edge does not cover the numbers of the buffs.</summary>
    private const float Rise = 14;

    private bool isHovered;
    private float progress;

    public void OnPointerEnter(PointerEvent pointer) =>
        isHovered = pointer.Pointer == Input.Mouse && UIManager.GetDragCard() is not { IsCarried: true };

    public void OnPointerExit(PointerEvent pointer) => isHovered = false;

    protected override void OnDisabled()
    {
        isHovered = false;
        progress = 0;
        Apply();
    }

    protected override void OnUpdate()
    {
        if (!isHovered && progress == 0)
            return;

        progress = progress.MoveTowards(isHovered ? 1 : 0, Clock.Step / RaiseSeconds);
        Apply();
    }

    private void Apply()
    {
        var amount = isHovered ? Ease.Out.At(progress) : Ease.In.At(progress);
        var tilt = Placement.Rotation.ToEuler().Z.ConstrainSignedAngle();

        // Cards at the ends of the fan hang lower, so they have further to rise.
        var radius = Object.Parent!.Rect.Height;
        var drop = radius * (1 - MathF.Cos(tilt * MathF.PI / 180));
        body.AnchoredPosition = new Vector2(0, (Rise + drop) * amount);
        body.LocalScale = new Vector3(1 + Growth * amount);
        body.LocalRotation = Quaternion.FromEuler(0, 0, -tilt * amount);
        order.HasOwnOrder = isHovered;
        order.SortingLayer = Object.Get<Graphic>()?.Canvas?.SortingLayer ?? UILayers.Screen;
        order.Order = (Object.Get<Graphic>()?.Canvas?.Order ?? 0) + 1;
    }
}
