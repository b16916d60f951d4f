/// <summary>Tunes pointer input for the board.</summary>
public static class InputUtil
{
    /// <summary>Of a usual screen. On a denser one the threshold grows, so that it stays the same distance for the hand.</summary>
    private const float ReferenceDotsPerInch = 96;

    /// <summary>Allows one touch at a time and sets the distance at which a press becomes a drag.</summary>
    public static void FixInput()
    {
        var world = World.Current;
        var scaledThreshold = (int)(Pointers.MinDragThreshold * world.Get<Screen>().DotsPerInch / ReferenceDotsPerInch);
        world.Get<Input>().AllowsMultiTouch = false;
        world.Get<Pointers>().DragThreshold = Math.Max(Pointers.MinDragThreshold, scaledThreshold);
    }
}
