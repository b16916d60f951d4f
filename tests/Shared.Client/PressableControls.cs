using System.Numerics;

/// <summary>
/// Finds the controls of the current world that a player could press: enabled, in the window, and not covered at their centre.
/// </summary>
public static class PressableControls
{
    public static List<Control> FindAll()
    {
        // A player can press only what has been laid out.
        Stage.Of(World.Current).Arrange();
        return [.. World.Current.FindAll<Control>().Where(IsPressable)];
    }

    /// <summary>Returns the control that has this text on it, or else this name, or null. Case is ignored.</summary>
    public static Control? Find(string text)
    {
        var controls = FindAll();
        return controls.Find(control => TextsOf(control.Object).Any(IsMatch)) ?? controls.Find(control => IsMatch(control.Object.Name));

        bool IsMatch(string shown) => shown.Equals(text, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Whether a control has this text on it, or this name. Case is ignored.</summary>
    public static bool IsLabelled(Control control, string text) =>
        TextsOf(control.Object).Append(control.Object.Name).Contains(text, StringComparer.OrdinalIgnoreCase);

    /// <summary>The centre of an element in pixels.</summary>
    public static Vector2 PlaceOf(SceneObject element) =>
        ScreenPoints.ToScreen(element.GetInParents<Canvas>()?.Root.Camera, element.Rect.Center);

    private static IEnumerable<string> TextsOf(SceneObject control) => control.GetAllInChildren<Label>().Select(static label => label.Text);

    private static bool IsPressable(Control control)
    {
        if (!control.AcceptsInput)
            return false;
        var at = PlaceOf(control.Object);
        if (!new Rect(Vector2.Zero, World.Current.Get<Screen>().Size).Contains(at))
            return false;
        List<Hit> hits = [];
        World.Current.Get<Pointers>().Cast(at, hits);
        return hits is [{ Object: { } first }, ..] && first.IsChildOf(control.Object);
    }
}
