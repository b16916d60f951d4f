namespace Gallery;

/// <summary>The mock card and hero of the <see cref="EffectsTestScene"/>.</summary>
public sealed class TestEffects : Page
{
    public override SceneObject Open() => Build();

    public override SceneObject Build() => EffectsTestScene.Build();

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(2.9);
        visitor.Click("Large shot from Card");
        visitor.Wait(0.8);
        visitor.TakePicture();
    }
}
