/// <summary>Has the main menu switch its object off while the screen fades.</summary>
public sealed class DisableDuringMainMenuTransition : Component
{
    protected override void OnCreated() =>
        Object.GetInParents<ClientMainMenuUI>(includeInactive: true)?.vfxToDisableDuringTransition.Add(Object);
}
