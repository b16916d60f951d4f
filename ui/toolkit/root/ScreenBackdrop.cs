/// <summary>Marks the backdrop of a screen, which is hidden while <see cref="ClientUI.SuppressBackground"/> is set.</summary>
public sealed class ScreenBackdrop : Component;
