namespace Gallery;

/// <summary>The cards of the <see cref="DissolveTestScene"/>.</summary>
public sealed class TestDissolve : Page
{
    public override SceneObject Open() => Build();

    public override SceneObject Build() => DissolveTestScene.Build();

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(1.7);
        visitor.TakePicture();
    }
}
