using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <summary>Explicit checks for whether an object is null or has been destroyed.</summary>
public static class NullOrDestroyed
{
    public static bool IsNullOrDestroyed([NotNullWhen(false)] object? obj) => obj is null or EngineObject { IsDestroyed: true };

    public static bool IsNullOrDestroyedOrDisabled([NotNullWhen(false)] SceneObject? obj) => IsNullOrDestroyed(obj) || !obj.IsActiveInScene;

    public static bool IsNullOrDestroyedOrDisabled([NotNullWhen(false)] Component? obj) => IsNullOrDestroyed(obj) || !obj.IsLive;

    public static bool IsReallyNull([NotNullWhen(false)] object? obj) => obj is null;

    public static bool IsNotReallyNull([NotNullWhen(true)] object? obj) => obj is not null;

    public static bool IsDestroyed([NotNullWhen(true)] object? obj) => obj is EngineObject { IsDestroyed: true };

    public static bool IsDestroyedOrDisabled([NotNullWhen(true)] SceneObject? obj) => obj is not null && IsNullOrDestroyedOrDisabled(obj);

    public static bool IsDestroyedOrDisabled([NotNullWhen(true)] Component? obj) => obj is not null && IsNullOrDestroyedOrDisabled(obj);
}
