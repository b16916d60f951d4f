/// <summary>Raises an event with the object that was dropped on it.</summary>
public sealed class UIOnDropReceiver : Component, IDrop
{
    public event Action<SceneObject?>? onDropped;

    public void OnDrop(PointerEvent pointer) => onDropped?.Invoke(pointer.Dragged);
}
