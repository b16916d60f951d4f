namespace Tarvel;

/// <summary>A service of which a world has one: <c>class Shop : MonoSingleton&lt;Shop&gt;</c>.</summary>
public abstract class MonoSingleton<T> : Component
    where T : MonoSingleton<T>
{
    private const string SeveralFound = "MonoSingleton: Multiple singletons in the scene - fix this!";

    private static SingletonSlot<T> Slot => World.Current.Get<SingletonSlot<T>>();

    /// <summary>
    /// The one that stands in the scenes, or else a new one on an object of its own. Null once an instance was
    /// destroyed: what still runs then asks <see cref="IsInstantiated"/> first.
    /// </summary>
    public static T Instance =>
        Slot.FindOrCreate(
            nameOfNew: $"(singleton) {typeof(T).FullName}",
            severalFound: SeveralFound,
            alreadyDestroyed: $"Singleton: Instance '{typeof(T).FullName}' already destroyed on application quit."
        )!;

    /// <summary>Whether there is one; never makes it.</summary>
    public static bool IsInstantiated => Slot.HasInstance(SeveralFound);

    public static void EnsureInstantiated() => _ = Instance;

    protected override void OnDestroyed() => Slot.applicationIsQuitting = true;

    /// <summary>Silences the scenes, so that nothing works on with services that are about to go.</summary>
    protected override void OnApplicationQuits()
    {
        foreach (var component in World.FindAll<Component>())
            if (!component.GetType().IsDefined(typeof(ExcludeFromBruteForceDisableAttribute), inherit: false))
                component.IsEnabled = false;
    }
}
