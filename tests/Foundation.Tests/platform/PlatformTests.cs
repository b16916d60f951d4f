public class PlatformTests : WorldTest
{
    private readonly ScriptedPlatform phone = new();

    private void UsePhone() => World.Set<DevicePlatform>(phone);

    [Theory]
    [InlineData("arm64-v8a", NativeArchitecture.ARM)]
    [InlineData("x86_64", NativeArchitecture.X86)]
    [InlineData("mips", NativeArchitecture.OTHER)]
    public void TheArchitectureIsNamed(string abi, NativeArchitecture expected)
    {
        UsePhone();
        phone.Abi = abi;
        NativeHelpers.Instance.GetNativeArchitecture().ShouldBe(expected);
    }

    [Fact]
    public void ADesktopAnswersAtOnce()
    {
        bool? granted = null,
            settled = null;
        PermissionsManager.Instance.HandlePermission("camera", _ => throw new InvalidOperationException(), answer => granted = answer);
        GooglePlayAvailability.MakeGooglePlayServicesAvailable(answer => settled = answer);
        (granted, settled).ShouldBe((true, false));
        NativeHelpers.Instance.GetNativeArchitecture().ShouldBe(NativeArchitecture.ARM);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ThePlayerIsAskedAfterTheExplanation(bool grants)
    {
        UsePhone();
        phone.AdvisesToExplain = true;
        Action<bool>? agree = null;
        bool? granted = null;
        PermissionsManager.Instance.HandlePermission("camera", answer => agree = answer, answer => granted = answer);
        phone.Asking.ShouldBeNull();

        agree!(true);
        World.Step(0.1);
        phone.Asking.ShouldBe("camera");
        World.Step(0.1);
        granted.ShouldBeNull();

        phone.Answer(grants);
        World.Step(0.1);
        granted.ShouldBe(grants);
    }

    [Fact]
    public void DecliningTheExplanationSkipsTheRequest()
    {
        UsePhone();
        phone.AdvisesToExplain = true;
        bool? granted = null;
        PermissionsManager.Instance.HandlePermission("camera", answer => answer(false), answer => granted = answer);
        (granted, phone.Asking).ShouldBe((false, null));
    }

    [Theory]
    [InlineData("duskmire://share-friend-invite?puid=a%20b")]
    [InlineData("https://example.com/game/share-friend-invite.html?puid=a%20b&urlScheme=duskmire")]
    public void ALinkIsPendingUntilItIsCleared(string url)
    {
        var receiver = World.Add(new SceneObject("Links")).Add<DeepLinkReceiver>();
        receiver.IsEventPending().ShouldBeFalse();
        DevicePlatform.Current.ReceiveLink(url).ShouldBeTrue();
        (receiver.IsEventPending(), receiver.GetEventUrlPath(), receiver.GetEventUrlQuery("puid")).ShouldBe(
            (true, "share-friend-invite", "a b")
        );
        receiver.ClearEvent();
        receiver.IsEventPending().ShouldBeFalse();
        DevicePlatform.Current.ReceiveLink("share-friend-invite").ShouldBeFalse();
    }
}
