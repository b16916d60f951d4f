/// <summary>A sequence that covers the window. While one with <see cref="HidesScreen"/> is shown, no queued interaction starts.</summary>
public abstract class ClientUIFullScreenSequence : ClientUISequence
{
    public override bool HidesScreen => true;
}
