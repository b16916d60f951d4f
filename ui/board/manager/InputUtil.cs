/// <summary>Tunes pointer input for the board.</summary>
public static class InputUtil
{
    /// <summary>In pixels. A desktop reports no density to scale it by, and a mouse is precise on a screen of any size.</summary>
    private const float dragThreshold = 10;

    /// <summary>Allows one touch at a time and sets the distance at which a press becomes a drag.</summary>
    public static void FixInput()
    {
        World.Current.Get<Input>().AllowsMultiTouch = false;
        World.Current.Get<Pointers>().DragThreshold = dragThreshold;
    }
}
