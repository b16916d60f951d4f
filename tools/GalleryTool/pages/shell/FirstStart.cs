namespace Gallery;

/// <summary>What a new player sees before the first match, and when the server goes away.</summary>
internal sealed class FirstStart : ClientPage
{
    public override void Open(TestShell shell) => shell.Start();

    public override void Visit(TestShell shell, Visitor visitor)
    {
        shell.Server.IsFrozen = true;
        visitor.Wait(0.5);
        visitor.TakePicture("loader");
        shell.Server.IsFrozen = false;

        shell.WaitFor<ClientEnterNameUI>();
        shell.Type("Al");
        shell.Type(Key.Return);
        visitor.Wait(0.3);
        visitor.TakePicture("name");

        shell.Open<ClientTutorialBetweenGamesUI>();
        visitor.TakePicture("between games");

        shell.Server.IsFrozen = true;
        shell.CutConnection();
        visitor.Wait(0.1);
        visitor.TakePicture("reconnecting");

        shell.Server.Kill();
        shell.WaitForDialog("Disconnected");
        visitor.Wait(0.5);
        visitor.TakePicture("disconnected");
    }
}
