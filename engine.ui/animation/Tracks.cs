using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Creates animation tracks. Import it with <c>using static</c>: <c>Tracks = [Fade(group, (0, 0), (0.25f, 1))]</c>. To animate a
/// rectangle, keep it in a variable: <c>Rect = door = Center(80, 200)</c>, then <c>Move(door, ...)</c>.
/// </summary>
public static class Tracks
{
    /// <summary>Animates the anchored position of a rectangle.</summary>
    public static Track Move(RectPlacement it, params Keyframe<Vector2>[] keys) =>
        Make(() => it.AnchoredPosition, value => it.AnchoredPosition = value, Vector2.Lerp, keys);

    /// <summary>Animates the rotation about the z axis, in degrees anticlockwise.</summary>
    public static Track Spin(Placement it, params Keyframe<float>[] keys) =>
        Make(() => it.LocalRotation.ToEuler().Z, value => it.LocalRotation = Quaternion.FromEuler(0, 0, value), float.Lerp, keys);

    public static Track Scale(Placement it, params Keyframe<float>[] keys) =>
        Make(() => it.LocalScale.X, value => it.LocalScale = new Vector3(value), float.Lerp, keys);

    public static Track Scale(Placement it, params Keyframe<Vector3>[] keys) =>
        Make(() => it.LocalScale, value => it.LocalScale = value, Vector3.Lerp, keys);

    /// <summary>Animates <see cref="RectPlacement.SizeDelta"/>, which is the size of a rectangle that does not stretch.</summary>
    public static Track Resize(RectPlacement it, params Keyframe<Vector2>[] keys) =>
        Make(() => it.SizeDelta, value => it.SizeDelta = value, Vector2.Lerp, keys);

    public static Track Fade(Graphic it, params Keyframe<float>[] keys) =>
        Make(() => it.Alpha, value => it.Alpha = value, float.Lerp, keys);

    public static Track Fade(CanvasGroup it, params Keyframe<float>[] keys) =>
        Make(() => it.Alpha, value => it.Alpha = value, float.Lerp, keys);

    /// <summary>Decides when the controls below a group accept input.</summary>
    public static Track Enable(CanvasGroup it, params Keyframe<bool>[] keys) =>
        Make(() => it.IsInteractable, value => it.IsInteractable = value, static (from, to, share) => share >= 1 ? to : from, keys);

    /// <summary>Activates and deactivates an object.</summary>
    public static Track Show(SceneObject it, params Keyframe<bool>[] keys) =>
        Make(() => it.IsActive, value => it.IsActive = value, static (from, to, share) => share >= 1 ? to : from, keys);

    /// <summary>Animates any float. The setter is called in every frame while the animator is enabled, even after the clip's end.</summary>
    public static Track Drive(Func<float> get, Action<float> set, params Keyframe<float>[] keys) =>
        new Track<float>(get, set, float.Lerp, keys, writesAtRest: true);

    private static Track<T> Make<T>(Func<T> get, Action<T> set, Func<T, T, float, T> blend, Keyframe<T>[] keys) =>
        new(get, set, blend, keys, writesAtRest: false);
}
