/// <summary>Catches the pointer and shows nothing.</summary>
public sealed class UIEmptyImage : Graphic
{
    protected override void Build(Mesh mesh) { }
}
