namespace Tests;

/// <summary>A window as a player without a graphics card gets it.</summary>
public sealed class PlayerStudio : Studio
{
    public PlayerStudio() => HasSmoothEdges = false;
}
