/// <summary>Hides its object as soon as the primary pointer button is up.</summary>
public sealed class UICardInspectCull : Component
{
    protected override void OnUpdate()
    {
        if (!World.Get<Input>().IsPointerHeld)
            Object.IsActive = false;
    }
}
