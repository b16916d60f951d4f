namespace Engine;

/// <summary>
/// Brings objects and components to life, starts, silences and destroys them. Callbacks may change the tree that is
/// being walked, so every walk goes over a copy and asks again before each call.
/// </summary>
internal sealed class Lifecycle(World world)
{
    public readonly CallbackList Updates = new(Component.UpdateSlot);
    public readonly CallbackList LateUpdates = new(Component.LateUpdateSlot);
    public readonly CallbackList FixedSteps = new(Component.FixedStepSlot);
    private readonly Stack<List<Component>> spareLists = new();
    private List<Component> toStart = [];
    private List<Component> starting = [];
    private List<EngineObject> toDestroy = [];
    private List<EngineObject> destroying = [];

    public void Enter(SceneObject root)
    {
        SetWorld(root);
        SetActiveInScene(root, root.ParentOrNull?.IsActiveInScene ?? true);
        Wake(root);
    }

    public void Enter(Component component)
    {
        Create(component);
        Refresh(component);
    }

    /// <summary>After an object's own switch or its parent changed.</summary>
    public void RefreshActive(SceneObject root)
    {
        var before = root.IsActiveInScene;
        var now = root.IsActive && !root.IsEnding && (root.ParentOrNull?.IsActiveInScene ?? true);
        if (before == now)
            return;
        if (now)
        {
            SetActiveInScene(root, parentIsActive: true);
            Wake(root);
            world.ActivityChanged(root);
            return;
        }

        var components = Rent(root);
        SetActiveInScene(root, parentIsActive: false);
        foreach (var component in components)
        {
            // A callback of one before may have switched the object on again.
            if (!component.Object.IsActiveInScene)
                component.StopRoutines();
            Refresh(component);
        }
        Return(components);
        world.ActivityChanged(root);
    }

    /// <summary>Calls enabled or disabled if what the component last heard is no longer true.</summary>
    public void Refresh(Component component)
    {
        var live = component.IsLive && component.IsCreated;
        if (component.HearsEnabled == live)
            return;
        component.HearsEnabled = live;
        if (live)
        {
            if (component.IsStarted)
                Listen(component);
            else
                toStart.Add(component);
            Guard(component, static it => it.OnEnabled());
        }
        else
        {
            Updates.Remove(component);
            LateUpdates.Remove(component);
            FixedSteps.Remove(component);
            Guard(component, static it => it.OnDisabled());
        }
    }

    public void StartPending()
    {
        // What starts others during this walk has them started in the same frame, before the first update.
        while (toStart.Count > 0)
        {
            (starting, toStart) = (toStart, starting);
            foreach (var component in starting)
            {
                if (component.IsStarted || !component.HearsEnabled)
                    continue;
                component.IsStarted = true;
                Listen(component);
                Guard(component, static it => it.OnStarted());
            }
            starting.Clear();
        }
    }

    public void DestroyLater(EngineObject target) => toDestroy.Add(target);

    public void DestroyPending()
    {
        while (toDestroy.Count > 0)
        {
            (destroying, toDestroy) = (toDestroy, destroying);
            foreach (var target in destroying)
            {
                if (target is SceneObject sceneObject)
                    DestroyNow(sceneObject);
                else
                    DestroyNow((Component)target);
            }
            destroying.Clear();
        }
    }

    public void DestroyNow(SceneObject root)
    {
        if (root.IsDestroyed || root.IsEnding)
            return;
        root.IsEnding = true;
        var components = Rent(root);
        SetActiveInScene(root, parentIsActive: false);
        foreach (var component in components)
            Refresh(component);
        foreach (var component in components)
            End(component);
        Return(components);
        root.MarkDestroyed();
        world.HierarchyChanged(root);
    }

    public void DestroyNow(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.IsEnabled = false;
        End(component);
        component.MarkDestroyed();
        component.Object.Forget(component);
        world.HierarchyChanged(component.Object);
    }

    public void TellAll(Action<Component> call)
    {
        foreach (var scene in world.Scenes.Loaded.ToArray())
        foreach (var root in scene.Roots.ToArray())
        {
            var components = Rent(root);
            foreach (var component in components)
                if (component.IsCreated)
                    Guard(component, call);
            Return(components);
        }
    }

    private void End(Component component)
    {
        component.StopRoutines();
        if (!component.IsCreated || component.HeardDestroyed)
            return;
        component.HeardDestroyed = true;
        Guard(component, static it => it.OnDestroyed());
    }

    private void Wake(SceneObject root)
    {
        var components = Rent(root);
        foreach (var component in components)
            Create(component);
        foreach (var component in components)
            Refresh(component);
        Return(components);
    }

    private void Create(Component component)
    {
        // An object authored inactive is created at its first activation.
        if (component.IsCreated || component.IsDestroyed || !component.Object.IsActiveInScene)
            return;
        component.IsCreated = true;
        Guard(component, static it => it.OnCreated());
    }

    private void Listen(Component component)
    {
        if (component.Overrides(Component.UpdateSlot))
            Updates.Add(component);
        if (component.Overrides(Component.LateUpdateSlot))
            LateUpdates.Add(component);
        if (component.Overrides(Component.FixedStepSlot))
            FixedSteps.Add(component);
    }

    private void SetWorld(SceneObject root)
    {
        root.World = world;
        foreach (var child in root.Children)
            SetWorld(child);
    }

    private static void SetActiveInScene(SceneObject root, bool parentIsActive)
    {
        root.IsActiveInScene = parentIsActive && root.IsActive && !root.IsEnding;
        for (var i = 0; i < root.Children.Count; i++)
            SetActiveInScene(root.Children[i], root.IsActiveInScene);
    }

    private void Guard(Component component, Action<Component> call)
    {
        using var current = world.Enter();
        try
        {
            call(component);
        }
        catch (Exception fault)
        {
            world.Log.Exception(fault, component);
        }
    }

    private List<Component> Rent(SceneObject root)
    {
        var list = spareLists.TryPop(out var spare) ? spare : [];
        root.CollectInChildren(list, includeInactive: true);
        return list;
    }

    private void Return(List<Component> list)
    {
        list.Clear();
        spareLists.Push(list);
    }
}
