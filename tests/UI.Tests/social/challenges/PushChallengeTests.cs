public sealed class PushChallengeTests()
    : SocialScreenTest(static world => world.Set<DevicePlatform>(new ScriptedPlatform { NotificationPlugin = new ScriptedNotifications() }))
{
    [Fact]
    public void APushedChallengeIsOfferedUnlessItLacksItsSender()
    {
        var device = (ScriptedNotifications)DevicePlatform.Current.NotificationPlugin!;
        var data = new Dictionary<string, string>
        {
            ["type"] = "challenge",
            ["version"] = "1",
            ["lobbyId"] = "gone",
            ["displayNameBase"] = BobName,
            ["displayNameSeqId"] = "1",
        };
        device.Receive(data);
        Shell.Wait(1);
        Shell.Dialog.IsShown.ShouldBeFalse();

        data["puid"] = Bob.Puid;
        device.Receive(data);
        Shell.WaitForDialog("Challenge received from");
        Shell.Dialog.Body.ShouldBe($"<size=36>{RichText.Escape(BobName)}</size>");
        Shell.Press("Accept");
        Shell.ChooseFirstDeck();

        Shell.WaitForDialog("Accept Failed");
        Shell.Press("OK");
        Shell.WaitFor<ClientMainMenuUI>();
    }
}
