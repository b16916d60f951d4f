using Tarvel;

namespace Framework;

/// <summary>
/// The same as <see cref="Tarvel.MonoSingleton{T}"/>, except that it disables every component when the application quits, also
/// those with an <see cref="ExcludeFromBruteForceDisableAttribute"/>. Derive new classes from the other one.
/// </summary>
public abstract class MonoSingleton<T> : Component
    where T : MonoSingleton<T>
{
    private static SingletonSlot<T> Slot => World.Current.Get<SingletonSlot<T>>();

    /// <summary>Null once an instance was destroyed.</summary>
    public static T Instance =>
        Slot.FindOrCreate(
            nameOfNew: $"MonoSingleton.{typeof(T).Name}",
            severalFound: $"Multiple '{typeof(T).FullName}' MonoSingletons in the scene",
            alreadyDestroyed: $"MonoSingleton '{typeof(T).FullName}' already destroyed on application quit"
        )!;

    protected override void OnDestroyed() => Slot.applicationIsQuitting = true;

    protected override void OnApplicationQuits()
    {
        foreach (var component in World.FindAll<Component>())
            component.IsEnabled = false;
    }
}
