namespace Engine.UI;

/// <summary>Chooses the mouse cursor while its object, or one below it, is under the mouse or dragged. The nearest one wins.</summary>
public interface ICursorSource
{
    MouseCursor Cursor { get; }
}
