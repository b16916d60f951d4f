namespace Gallery;

/// <summary>The <see cref="CardRenderBenchmark"/>. Its figures mean something only in a window: a script's clock is fixed.</summary>
public sealed class TestCardFaces : Page
{
    public override SceneObject Open() => Build();

    public override SceneObject Build() => CardRenderBenchmark.Build(onClose: null);

    public override void Visit(Visitor visitor)
    {
        visitor.Click("Render SD");
        visitor.Wait(2.5);
        visitor.TakePicture();
    }
}
