/// <summary>
/// A component without a screen that is active for as long as the front end, such as a listener for challenges.
/// <see cref="ClientUI"/> creates one of every subclass.
/// </summary>
public abstract class ClientUIController : Component;
