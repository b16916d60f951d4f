namespace Engine.UI;

/// <summary>
/// Runs the pending layouts once a frame, each from the topmost group that a change can affect. It then calls the size listeners,
/// and repeats while they cause more changes.
/// </summary>
internal sealed class LayoutQueue
{
    private const int MaxRounds = 16;

    private readonly List<SceneObject> listeners = [];
    private List<SceneObject> marked = [];
    private List<SceneObject> running = [];

    /// <summary>Counts layout passes. Measured sizes are cached within one pass.</summary>
    public int RunNumber { get; private set; }

    public void Mark(SceneObject it)
    {
        var top = TopOf(it);
        if (top is null || top.LayoutMark)
            return;
        top.LayoutMark = true;
        marked.Add(top.Object);
    }

    public void ForgetListeners() => listeners.Clear();

    public void AddListener(SceneObject it) => listeners.Add(it);

    public void Run()
    {
        for (var round = 0; ; round++)
        {
            (marked, running) = (running, marked);
            foreach (var top in running)
            {
                top.Rect.LayoutMark = false;
                if (!top.IsDestroyed && top.IsActiveInScene)
                    Arrange(top);
            }
            running.Clear();
            var notified = NotifyListeners();
            if (notified is null && marked.Count == 0)
                return;
            if (round < MaxRounds)
                continue;
            var restless = notified ?? marked[0];
            marked.Clear();
            throw new InvalidOperationException(
                $"The layout of {restless} never settles: a parent sizes itself to a child that sizes itself to the parent"
            );
        }
    }

    /// <summary>Arranges one tree at once.</summary>
    public void Arrange(SceneObject top)
    {
        RunNumber++;
        Arrange(top, Axes.X);
        RunNumber++; // heights may follow from the widths just given
        Arrange(top, Axes.Y);
    }

    /// <summary>Returns the sizes that an object's layout elements ask for together.</summary>
    public static LayoutSize Measure(SceneObject it, int axis)
    {
        var minimum = new SizeRequest();
        var preferred = new SizeRequest();
        var flexible = new SizeRequest();
        var components = it.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ILayoutElement element || !components[i].IsEnabled || components[i].IsDestroyed)
                continue;
            var size = element.Measure(axis);
            minimum.Offer(size.Minimum, element.LayoutPriority);
            preferred.Offer(size.Preferred, element.LayoutPriority);
            flexible.Offer(size.Flexible, element.LayoutPriority);
        }
        return new LayoutSize(minimum.Value, Math.Max(minimum.Value, preferred.Value), flexible.Value);
    }

    private static void Arrange(SceneObject it, int axis)
    {
        if (!it.IsActive)
            return;
        var components = it.Components;
        for (var ownSizeFirst = 0; ownSizeFirst < 2; ownSizeFirst++)
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IArranger arranger && arranger.ArrangesChildren == (ownSizeFirst == 1) && components[i].IsLive)
                arranger.Arrange(axis);
        for (var i = 0; i < it.Children.Count; i++)
            if (it.Children[i].HasRect)
                Arrange(it.Children[i], axis);
    }

    /// <summary>Calls the listeners whose size has changed. Returns one of their objects, or null if none changed.</summary>
    private SceneObject? NotifyListeners()
    {
        SceneObject? notified = null;
        for (var i = 0; i < listeners.Count; i++)
        {
            var it = listeners[i];
            if (!it.IsActiveInScene || it.Rect.NotifiedSize == it.Rect.Size)
                continue;
            it.Rect.NotifiedSize = it.Rect.Size;
            notified = it;
            var components = it.Components;
            for (var j = 0; j < components.Count; j++)
                if (components[j] is ISizeListener listener && components[j].IsLive)
                    NotifyListeners(listener, components[j]);
        }
        return notified;
    }

    private static void NotifyListeners(ISizeListener listener, Component component)
    {
        try
        {
            listener.OnSizeChanged();
        }
        catch (Exception exception)
        {
            component.World.Log.Exception(exception, component);
        }
    }

    /// <summary>Returns the topmost rectangle whose layout depends on an object, or null if no layout does.</summary>
    private static RectPlacement? TopOf(SceneObject it)
    {
        var top = HasArranger(it, ofChildren: false) ? it : null;
        for (var above = it.Parent; above is not null && HasArranger(above, ofChildren: true); above = above.Parent)
            top = above;
        return top?.Rect;
    }

    private static bool HasArranger(SceneObject it, bool ofChildren)
    {
        var components = it.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IArranger arranger && (!ofChildren || arranger.ArrangesChildren) && components[i].IsEnabled)
                return true;
        return false;
    }

    private struct SizeRequest()
    {
        private int priority = int.MinValue;

        public float Value { get; private set; }

        public void Offer(float value, int from)
        {
            if (value < 0 || from < priority)
                return;
            Value = from > priority ? value : Math.Max(Value, value);
            priority = from;
        }
    }
}
