namespace Gallery;

/// <summary>What a player without printed cards sees once in each run.</summary>
internal sealed class ScanningInvitation : ClientPage
{
    public override void Open(TestShell shell) => shell.StartAtMainMenu().Open<ClientARCameraUI>();

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(2);
        visitor.TakePicture();
    }
}
