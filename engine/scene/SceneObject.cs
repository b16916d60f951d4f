namespace Engine;

/// <summary>
/// A named node of a scene, with a placement, components and children. Declare a tree with object initialisers. Its components are
/// created when it is added to a world, or to a parent that is in one.
/// </summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private Placement placement;
    private SceneObject? parent;
    private bool active = true;
    private int layer;

    public SceneObject(string name = "Object")
        : this(name, new Placement()) { }

    public SceneObject(string name, Placement placement)
    {
        Name = name;
        this.placement = placement;
        placement.Attach(this);
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "Untagged";

    public int Layer
    {
        get => layer;
        set => layer = value is >= 0 and < 32 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "a layer is 0 to 31");
    }

    /// <summary>The object's transform. It can be replaced by another kind, such as the rectangle of a UI element.</summary>
    public Placement Placement
    {
        get => placement;
        set
        {
            if (ReferenceEquals(placement, value))
                return;
            placement = value;
            placement.Attach(this);
            foreach (var child in children)
                child.placement.ParentChanged();
        }
    }

    public World? World { get; internal set; }

    /// <summary>Whether this root object is kept when its scene is unloaded or replaced.</summary>
    public bool SurvivesSceneChange { get; set; }

    /// <summary>The scene that the object belongs to. Null outside a world.</summary>
    public Scene? Scene => Root.OwnScene;

    internal Scene? OwnScene { get; set; }

    public SceneObject Root
    {
        get
        {
            var root = this;
            while (root.Parent is { } above)
                root = above;
            return root;
        }
    }

    /// <summary>The object's own active flag. <see cref="IsActiveInScene"/> is true only if all its ancestors are active too.</summary>
    public bool IsActive
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            World?.Lifecycle.RefreshActive(this);
        }
    }

    public bool IsActiveInScene { get; internal set; }

    /// <summary>Whether destruction has begun. The object can then no longer be activated.</summary>
    internal bool IsEnding { get; set; }

    /// <summary>The object above this one, or null. Setting it keeps the position, rotation and scale in world space.</summary>
    public SceneObject? Parent
    {
        get => parent;
        set => SetParent(value, keepWorldPlacement: true);
    }

    public IReadOnlyList<SceneObject> Children
    {
        get => children;
        init
        {
            foreach (var child in value)
                child.SetParent(this, keepWorldPlacement: false);
        }
    }

    public IReadOnlyList<Component> Components
    {
        get => components;
        init
        {
            foreach (var component in value)
                Add(component);
        }
    }

    /// <summary>The object's index among its siblings.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            World?.RaiseHierarchyChanged(this);
        }
    }

    public void MoveToFirst() => SiblingIndex = 0;

    public void MoveToLast() => SiblingIndex = int.MaxValue;

    private List<SceneObject>? Siblings => Parent?.children ?? OwnScene?.RootList;

    /// <summary>Adds a child and keeps its local placement.</summary>
    public SceneObject Add(SceneObject child)
    {
        child.SetParent(this, keepWorldPlacement: false);
        return child;
    }

    public void SetParent(SceneObject? parent, bool keepWorldPlacement)
    {
        if (ReferenceEquals(parent, Parent))
            return;
        if (parent is not null)
            ThrowIfCannotMoveBelow(parent);

        var world = parent?.World ?? World;
        var scene = Scene;
        var before = Parent;
        var (position, rotation, scale) = keepWorldPlacement ? (placement.Position, placement.Rotation, placement.Scale) : default;
        Siblings?.Remove(this);
        this.parent = parent;
        OwnScene = null;
        if (parent is not null)
            parent.children.Add(this);
        else if (world is not null)
            (scene ?? world.Scenes.Active).Adopt(this);
        placement.ParentChanged();
        if (keepWorldPlacement)
        {
            placement.Scale = scale;
            placement.Rotation = rotation;
            placement.Position = position;
        }

        if (world is null)
            return;
        if (World is null)
            world.Lifecycle.AddToWorld(this);
        else
            world.Lifecycle.RefreshActive(this);
        if (before is not null)
            world.RaiseHierarchyChanged(before);
        world.RaiseHierarchyChanged(this);
    }

    private void ThrowIfCannotMoveBelow(SceneObject target)
    {
        if (target.IsDestroyed)
            throw new InvalidOperationException($"{Name} cannot move below {target.Name}, which is destroyed");
        if (target.World is not null && World is not null && target.World != World)
            throw new InvalidOperationException($"{Name} cannot move into another world");
        for (var above = target; above is not null; above = above.Parent)
            if (ReferenceEquals(above, this))
                throw new InvalidOperationException($"{Name} cannot move below itself");
    }

    public T Add<T>(T component)
        where T : Component
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"{Name} is destroyed and takes no {component.GetType().Name}");
        if (component.HasObject)
            throw new InvalidOperationException($"{component.GetType().Name} is on an object already");
        component.Attach(this);
        components.Add(component);
        if (World is not { } world)
            return component;
        world.Lifecycle.AddToWorld(component);
        world.RaiseHierarchyChanged(this);
        return component;
    }

    public T Add<T>()
        where T : Component, new() => Add(new T());

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Creates and adds a component whose class is only known at run time.</summary>
    public Component Add(Type componentClass) => Add((Component)Activator.CreateInstance(componentClass)!);

    /// <summary>Destroys the object and its descendants at the end of the frame.</summary>
    public void Destroy()
    {
        if (World is { } world)
            world.Lifecycle.DestroyLater(this);
        else
            MarkDestroyed();
    }

    public void DestroyNow()
    {
        if (World is { } world)
            world.Lifecycle.DestroyNow(this);
        else
            MarkDestroyed();
    }

    internal void RemoveDestroyed(Component component) => components.Remove(component);

    internal void MarkDestroyed()
    {
        Siblings?.Remove(this);
        MarkTreeDestroyed();
    }

    private void MarkTreeDestroyed()
    {
        IsDestroyed = true;
        IsActiveInScene = false;
        foreach (var component in components)
            component.MarkDestroyed();
        foreach (var child in children)
            child.MarkTreeDestroyed();
    }

    public override string ToString() => Name;
}
