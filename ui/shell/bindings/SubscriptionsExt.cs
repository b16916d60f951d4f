public static class SubscriptionsExt
{
    extension(Component component)
    {
        /// <summary>Subscriptions that end when the component's object is deactivated, as when a screen hides.</summary>
        public Subscriptions WhileActive => component.Object.GetOrAdd<SubscriptionOwner>().WhileActive;

        /// <summary>Subscriptions that end when the component's object is destroyed.</summary>
        public Subscriptions WhileAlive => component.Object.GetOrAdd<SubscriptionOwner>().WhileAlive;
    }
}
