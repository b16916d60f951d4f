namespace Engine.UI;

/// <summary>The shapes of the mouse cursor.</summary>
public enum MouseCursor
{
    Arrow,
    Hand,
    Text,
    Move,
}
