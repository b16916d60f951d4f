namespace Gallery;

/// <summary>The points, key frames and surfaces of a saved map.</summary>
internal sealed class RoomMap : Page
{
    protected override bool HasOwnCameras => true;

    public override SceneObject Build() => new MapViewer().Build();

    public override void Visit(Visitor visitor)
    {
        visitor.TakePicture();
        visitor.Click("Patches");
        visitor.Press("Orbit");
        visitor.Move("Orbit", x: 90, y: -110);
        visitor.Release();
        visitor.Scroll(1);
        visitor.Wait(0.5);
        visitor.TakePicture("patches");
    }
}
