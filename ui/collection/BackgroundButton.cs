/// <summary>Empty space that takes a click, but does not look as if it did.</summary>
internal sealed class BackgroundButton : Button
{
    public BackgroundButton() => Colors = null;

    public override MouseCursor Cursor => default;
}
