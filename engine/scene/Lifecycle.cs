namespace Engine;

/// <summary>
/// Calls the life cycle callbacks of components: created, enabled, started, disabled and destroyed. Callbacks may change the tree,
/// so each loop runs over a copy and checks the state again before each call.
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

    public void AddToWorld(SceneObject root)
    {
        SetWorld(root);
        SetActiveInScene(root, root.Parent?.IsActiveInScene ?? true);
        CreateAndEnable(root);
    }

    public void AddToWorld(Component component)
    {
        Create(component);
        RefreshEnabled(component);
    }

    /// <summary>Updates a subtree after its root was activated, deactivated or reparented.</summary>
    public void RefreshActive(SceneObject root)
    {
        var before = root.IsActiveInScene;
        var now = root.IsActive && !root.IsEnding && (root.Parent?.IsActiveInScene ?? true);
        if (before == now)
            return;
        if (now)
        {
            SetActiveInScene(root, parentIsActive: true);
            CreateAndEnable(root);
            world.RaiseActivityChanged(root);
            return;
        }

        var components = RentComponentsOf(root);
        SetActiveInScene(root, parentIsActive: false);
        foreach (var component in components)
        {
            // An earlier callback may have activated the object again.
            if (!component.Object.IsActiveInScene)
                component.StopRoutines();
            RefreshEnabled(component);
        }
        ReturnList(components);
        world.RaiseActivityChanged(root);
    }

    /// <summary>Calls OnEnabled or OnDisabled if the component's state has changed since the last such call.</summary>
    public void RefreshEnabled(Component component)
    {
        var live = component.IsLive && component.IsCreated;
        if (component.IsEnabledNotified == live)
            return;
        component.IsEnabledNotified = live;
        if (live)
        {
            if (component.IsStarted)
                AddToCallbackLists(component);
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
        // Components added by an OnStarted are started in the same frame, before the first update.
        while (toStart.Count > 0)
        {
            (starting, toStart) = (toStart, starting);
            foreach (var component in starting)
            {
                if (component.IsStarted || !component.IsEnabledNotified)
                    continue;
                component.IsStarted = true;
                AddToCallbackLists(component);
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
        var components = RentComponentsOf(root);
        SetActiveInScene(root, parentIsActive: false);
        foreach (var component in components)
            RefreshEnabled(component);
        foreach (var component in components)
            NotifyDestroyed(component);
        ReturnList(components);
        root.MarkDestroyed();
        world.RaiseHierarchyChanged(root);
    }

    public void DestroyNow(Component component)
    {
        if (component.IsDestroyed)
            return;
        component.IsEnabled = false;
        NotifyDestroyed(component);
        component.MarkDestroyed();
        component.Object.RemoveDestroyed(component);
        world.RaiseHierarchyChanged(component.Object);
    }

    public void NotifyAll(Action<Component> call)
    {
        foreach (var scene in world.Scenes.Loaded.ToArray())
        foreach (var root in scene.Roots.ToArray())
        {
            var components = RentComponentsOf(root);
            foreach (var component in components)
                if (component.IsCreated)
                    Guard(component, call);
            ReturnList(components);
        }
    }

    private void NotifyDestroyed(Component component)
    {
        component.StopRoutines();
        if (!component.IsCreated || component.IsDestroyedNotified)
            return;
        component.IsDestroyedNotified = true;
        Guard(component, static it => it.OnDestroyed());
    }

    private void CreateAndEnable(SceneObject root)
    {
        var components = RentComponentsOf(root);
        foreach (var component in components)
            Create(component);
        foreach (var component in components)
            RefreshEnabled(component);
        ReturnList(components);
    }

    private void Create(Component component)
    {
        // An object authored inactive is created at its first activation.
        if (component.IsCreated || component.IsDestroyed || !component.Object.IsActiveInScene)
            return;
        component.IsCreated = true;
        Guard(component, static it => it.OnCreated());
    }

    private void AddToCallbackLists(Component component)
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
        catch (Exception exception)
        {
            world.Log.Exception(exception, component);
        }
    }

    private List<Component> RentComponentsOf(SceneObject root)
    {
        var list = spareLists.TryPop(out var spare) ? spare : [];
        root.CollectInChildren(list, includeInactive: true);
        return list;
    }

    private void ReturnList(List<Component> list)
    {
        list.Clear();
        spareLists.Push(list);
    }
}
