/// <summary>One tab of the <see cref="ClientUserProfilePageButtonsUI"/>. It stands beside its toggle.</summary>
public sealed class UserProfilePageButton(Type targetUiScreen) : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(UserProfilePageButton));

    private Toggle Toggle => Object.Get<Toggle>()!;

    public void OnButtonToggled(bool isOn)
    {
        if (isOn && !ClientUI.Instance.SwitchScreen(ClientUI.Instance.GetScreen(targetUiScreen), NavigationMode.Replace))
            logger.LogWarning("Profile page button has no screen assigned");
    }

    protected override void OnDisabled() => SwitchOff();

    private void SwitchOff()
    {
        var group = Toggle.Group!;
        group.AllowsNone = true;
        Toggle.SetSilently(false);
        group.AllowsNone = false;
    }
}
