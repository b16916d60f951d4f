namespace Gallery;

/// <summary>The optical flow of a camera that has found its place in a saved map.</summary>
internal sealed class RoomFlow : Page
{
    /// <summary>The mapper runs live. Another processor rounds differently, and may follow a few other points.</summary>
    public override int ToleratedPixels => 1500;

    protected override bool HasOwnCameras => true;

    public override SceneObject Build() => new MapViewer().Build();

    public override void Visit(Visitor visitor)
    {
        visitor.Click("Points");
        visitor.Click("Key frames");
        visitor.Click("Locate");
        visitor.Press("Orbit");
        visitor.Move("Orbit", x: 120, y: -30);
        visitor.Release();
        visitor.Scroll(2);
        visitor.Wait(0.6);
        visitor.TakePicture();
    }
}
