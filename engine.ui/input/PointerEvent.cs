using System.Numerics;

namespace Engine.UI;

/// <summary>
/// One pointer from press to release. All handlers of a press see the same object. Positions are pixels from the lower
/// left of the screen.
/// </summary>
public sealed class PointerEvent
{
    /// <summary><see cref="Input.Mouse"/>, or the number of a finger.</summary>
    public int Pointer { get; init; } = Input.Mouse;

    /// <summary>0 for the left button and for fingers.</summary>
    public int Button { get; init; }

    public bool IsPrimary => Button == 0;

    public Vector2 Position { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Since the event before.</summary>
    public Vector2 Movement { get; set; }

    /// <summary>Lines of text, for the wheel.</summary>
    public Vector2 Scrolling { get; set; }

    /// <summary>What lies under the pointer now.</summary>
    public Hit Hit { get; set; }

    /// <summary>What lay under it when it was pressed.</summary>
    public Hit PressHit { get; set; }

    /// <summary>Who took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>Who is dragged, from the press on.</summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>The pointer has left the place of its press.</summary>
    public bool IsDragging { get; set; }

    /// <summary>Whoever may be dragged can switch this off to follow the pointer from its first pixel.</summary>
    public bool WaitsForThreshold { get; set; } = true;

    /// <summary>The camera through which the pressed object, or else the one below the pointer, is seen; absent on an overlay.</summary>
    public Camera? Camera => (PressHit.Object is null ? Hit : PressHit).Camera;

    internal SceneObject? ClickTarget { get; set; }
}

/// <summary>A graphic under a point of the screen.</summary>
/// <param name="Place">In the world.</param>
public readonly record struct Hit(SceneObject? Object, Graphic? Graphic, Camera? Camera, Vector3 Place);

/// <summary>The pointer went down on this object or on something above which none else took it.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Comes to whoever took the press, wherever the pointer is let go.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Pressed and let go on the same object, without a drag.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>A finger touches what could be dragged.</summary>
public interface IDragMayBegin
{
    void OnDragMayBegin(PointerEvent pointer);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>Makes its object one that can be dragged.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}

/// <summary>Comes last: after up, and after the drop on what lies below.</summary>
public interface IEndDrag
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Something that was dragged was let go over this object.</summary>
public interface IDrop
{
    void OnDrop(PointerEvent pointer);
}

/// <summary>The wheel turned over this object.</summary>
public interface IScroll
{
    void OnScroll(PointerEvent pointer);
}

/// <summary>Lets the pointer through where it says no, for its own object and all below.</summary>
public interface IHitFilter
{
    bool Lets(Vector2 screenPoint, Camera? camera);
}
