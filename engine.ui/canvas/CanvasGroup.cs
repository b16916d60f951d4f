namespace Engine.UI;

/// <summary>Sets the opacity and the input of all graphics below it. The alphas of nested groups multiply.</summary>
public sealed class CanvasGroup : Component, IInheritedStateSource
{
    private CanvasGroup? outer;

    public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls below this group accept input.</summary>
    public bool IsInteractable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (HasObject)
                RefreshControls(Object);
        }
    } = true;

    /// <summary>Whether the pointer can hit the graphics below this group.</summary>
    public bool BlocksPointer { get; set; } = true;

    internal float TotalAlpha
    {
        get
        {
            var alpha = 1f;
            for (var group = this; group is not null; group = group.outer)
                if (group.IsEnabled)
                    alpha *= Math.Clamp(group.Alpha, 0, 1);
            return alpha;
        }
    }

    /// <summary>Returns whether every enabled group at or above an object satisfies <paramref name="rule"/>.</summary>
    internal static bool AllAgree(SceneObject where, Func<CanvasGroup, bool> rule)
    {
        for (SceneObject? above = where; above is not null; above = above.Parent)
        {
            if (above.Get<CanvasGroup>() is { IsEnabled: true } group && !rule(group))
                return false;
        }
        return true;
    }

    protected override void OnEnabled() => RefreshControls(Object);

    protected override void OnDisabled() => RefreshControls(Object);

    private static void RefreshControls(SceneObject it)
    {
        for (var i = 0; i < it.Components.Count; i++)
            (it.Components[i] as Control)?.Refresh();
        for (var i = 0; i < it.Children.Count; i++)
            RefreshControls(it.Children[i]);
    }

    void IInheritedStateSource.Apply(ref InheritedState inherited)
    {
        outer = inherited.Group;
        inherited.Group = this;
    }
}
