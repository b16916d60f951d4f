namespace Engine.UI;

/// <summary>Fades all graphics below it, or takes the pointer away from them. Groups inside groups multiply.</summary>
public sealed class CanvasGroup : Component, ISurroundings
{
    private CanvasGroup? outer;

    public float Alpha { get; set; } = 1;

    /// <summary>Controls below react to the player.</summary>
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

    /// <summary>Graphics below stand in the pointer's way.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>Heeds no group above it.</summary>
    public bool IgnoresOuterGroups { get; set; }

    internal float TotalAlpha
    {
        get
        {
            var alpha = 1f;
            for (var group = this; group is not null; group = group.IgnoresOuterGroups ? null : group.outer)
                if (group.IsEnabled)
                    alpha *= Math.Clamp(group.Alpha, 0, 1);
            return alpha;
        }
    }

    /// <summary>Whether all groups that an object stands in agree.</summary>
    internal static bool AllAgree(SceneObject where, Func<CanvasGroup, bool> rule)
    {
        for (SceneObject? above = where; above is not null; above = above.Parent)
        {
            if (above.Get<CanvasGroup>() is not { IsEnabled: true } group)
                continue;
            if (!rule(group))
                return false;
            if (group.IgnoresOuterGroups)
                return true;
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

    void ISurroundings.Apply(ref Surroundings around)
    {
        outer = around.Group;
        around.Group = this;
    }
}
