/// <summary>
/// A screen, overlay or sequence that <see cref="ClientUI"/> creates at start-up. Implementing this interface is all that
/// registers it. The class needs a constructor without parameters.
/// </summary>
public interface IRegisteredUI
{
    /// <summary>
    /// Declares the tree, which becomes a child of the component's own object. It is called once, when the component is first
    /// looked up or shown, so that start-up does not pay for screens that nobody opens.
    /// </summary>
    SceneObject Build();
}
