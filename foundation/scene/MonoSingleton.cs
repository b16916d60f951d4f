namespace Tarvel;

/// <summary>A component of which each world has one instance: <c>class Shop : MonoSingleton&lt;Shop&gt;</c>.</summary>
public abstract class MonoSingleton<T> : Component
    where T : MonoSingleton<T>
{
    private const string SeveralFound = "MonoSingleton: Multiple singletons in the scene - fix this!";

    private static SingletonSlot<T> Slot => World.Current.Get<SingletonSlot<T>>();

    /// <summary>
    /// The instance in the loaded scenes, or a new one on its own object. Null once an instance has been destroyed, so code that
    /// runs during shutdown checks <see cref="IsInstantiated"/> first.
    /// </summary>
    public static T Instance =>
        Slot.FindOrCreate(
            nameOfNew: $"(singleton) {typeof(T).FullName}",
            severalFound: SeveralFound,
            alreadyDestroyed: $"Singleton: Instance '{typeof(T).FullName}' already destroyed on application quit."
        )!;

    /// <summary>Whether an instance exists. Reading it never creates one.</summary>
    public static bool IsInstantiated => Slot.HasInstance(SeveralFound);

    public static void EnsureInstantiated() => _ = Instance;

    protected override void OnDestroyed() => Slot.applicationIsQuitting = true;

    /// <summary>Disables all components, so that nothing uses services that are about to be destroyed.</summary>
    protected override void OnApplicationQuits()
    {
        foreach (var component in World.FindAll<Component>())
            if (!component.GetType().IsDefined(typeof(ExcludeFromBruteForceDisableAttribute), inherit: false))
                component.IsEnabled = false;
    }
}
