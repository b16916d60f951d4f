/// <summary>Ends the <see cref="Subscriptions"/> of the components on its object.</summary>
internal sealed class SubscriptionOwner : Component
{
    public Subscriptions WhileActive { get; } = new();

    public Subscriptions WhileAlive { get; } = new();

    protected override void OnDisabled() => WhileActive.End();

    protected override void OnDestroyed() => WhileAlive.End();
}
