using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Behaviour on a scene object. Override the callbacks that are needed; those left alone cost nothing per frame.
/// A fault in one is logged and stops no other component.
/// </summary>
public abstract class Component : EngineObject
{
    internal const int UpdateSlot = 0;
    internal const int LateUpdateSlot = 1;
    internal const int FixedStepSlot = 2;
    internal const int SlotCount = 3;

    internal CallbackSlots Slots = new();
    internal bool IsCreated;
    internal bool IsStarted;
    internal bool HearsEnabled;
    internal bool HeardDestroyed;
    internal List<Routine>? Routines;
    private SceneObject? sceneObject;
    private bool enabled = true;

    /// <summary>The object that this component sits on. Asked before it was added, it throws.</summary>
    public SceneObject Object => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} is on no object yet");

    public bool HasObject => sceneObject is not null;

    public World World => Object.World ?? throw new InvalidOperationException($"{Object.Name} is in no world yet");

    public Placement Placement => Object.Placement;

    public Clock Clock => World.Clock;

    /// <summary>The component's own switch. Live means enabled, and its object active in the scene.</summary>
    public bool IsEnabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            sceneObject?.World?.Lifecycle.Refresh(this);
        }
    }

    public bool IsLive => enabled && !IsDestroyed && sceneObject is { IsActiveInScene: true };

    internal void Attach(SceneObject owner) => sceneObject = owner;

    internal void MarkDestroyed() => IsDestroyed = true;

    /// <summary>Once, inside the call that adds it, when the whole tree and its authored references exist.</summary>
    protected internal virtual void OnCreated() { }

    protected internal virtual void OnEnabled() { }

    /// <summary>Inside the call that disables it, and before destruction while its siblings still work.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Once, before the first update, never before the code that built the object has returned.</summary>
    protected internal virtual void OnStarted() { }

    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnUpdate() { }

    protected internal virtual void OnLateUpdate() { }

    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnApplicationPaused(bool paused) { }

    protected internal virtual void OnApplicationQuits() { }

    /// <summary>Starts a routine. Its first step runs inside this call.</summary>
    public Routine Run(IEnumerator<Wait?> steps) => World.Routines.Start(this, steps);

    public void StopRoutines()
    {
        while (Routines is [.., var last])
            last.Stop();
    }

    /// <summary>Takes it off its object at the end of the frame.</summary>
    public void Destroy() => World.Lifecycle.DestroyLater(this);

    public void DestroyNow() => World.Lifecycle.DestroyNow(this);

    /// <summary>Which frame callbacks a class overrides, found once for each class.</summary>
    internal bool Overrides(int slot) =>
        FrameCallbacks.GetOrAdd(
            GetType(),
            static type =>
                new[]
                {
                    IsOverridden(type, nameof(OnUpdate)),
                    IsOverridden(type, nameof(OnLateUpdate)),
                    IsOverridden(type, nameof(OnFixedStep)),
                }
        )[slot];

    private static readonly ConcurrentDictionary<Type, bool[]> FrameCallbacks = new();

    private static bool IsOverridden(Type type, string name) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, Type.EmptyTypes)!.DeclaringType
        != typeof(Component);

    /// <summary>The component's place in each callback list, counted from one, or 0.</summary>
    [System.Runtime.CompilerServices.InlineArray(SlotCount)]
    internal struct CallbackSlots
    {
        private int first;
    }
}
