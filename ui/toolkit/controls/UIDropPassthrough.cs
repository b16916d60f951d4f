/// <summary>Hands what is dropped on it to another object.</summary>
public sealed class UIDropPassthrough : Component, IDrop
{
    public SceneObject? m_passthroughobject;

    public void OnDrop(PointerEvent pointer) =>
        World.Get<Pointers>().Dispatch<IDrop>(m_passthroughobject, pointer, static (handler, it) => handler.OnDrop(it));
}
