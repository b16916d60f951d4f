using System.Diagnostics.CodeAnalysis;
using Tarvel.Infrastructure;
using static LoginResultCode;
using static PopupDialog;

/// <summary>The first screen. It logs in, turns each failure into a dialog that leads to a new attempt, and makes sure of a name.</summary>
[UIAudio(playTransitionAudio: false)]
[ClientUIOverlay(typeof(ClientTopBarOverlayUI), show: false)]
public sealed class ClientLoaderUI : ClientUIScreen, IRegisteredUI
{
    /// <summary>The tag under which the start-up holds the opaque cover.</summary>
    public const string InitialLoadingScreen = "ClientLoaderUI.InitialLoadingScreen";

    /// <summary>How long the player's entity may take to arrive after a successful login.</summary>
    public const float OnlineTimeoutSeconds = 20;

    private static readonly Logger logger = Logging.GetLogger(typeof(ClientLoaderUI));

    /// <summary>True from the first attempt until the player is online. The dialogs here then deal with a lost connection.</summary>
    public bool IsLoggingIn { get; private set; }

    private static LoadingScreenUI Cover => ClientUI.Instance.OpaqueLoadingScreen;

    /// <summary>Returns false if the configuration names no page to get updates from.</summary>
    public static bool TryGetAppUpdateLink([NotNullWhen(true)] out string? url)
    {
        url = ClientSystemConfig.Instance.updateUrl;
        return !string.IsNullOrEmpty(url);
    }

    /// <summary>Logs in and calls back once the player is online, or with the reason why not.</summary>
    public static void LogIn(IReadOnlyList<string> conflictResolutionChoices, Action<LoginResult> onDone) =>
        Client.Instance.Login(
            conflictResolutionChoices,
            (LoginResult result) =>
            {
                if (result?.ResultCode == SUCCEEDED)
                    WaitUntilOnline(code => onDone(code.ToLoginResult()));
                else
                    onDone(result ?? FAILED_CLIENT_UNKNOWN_ERROR.ToLoginResult());
            }
        );

    public static string GetStatusText(VexilFSStatus status) =>
        status switch
        {
            VexilFSStatus.READY_ONLINE or VexilFSStatus.READY_OFFLINE => "Logging in...",
            VexilFSStatus.CREATED or VexilFSStatus.INITIALISED => "Checking for updates...",
            VexilFSStatus.DOWNLOADED_INDEX_POINTER => "Downloading update index...",
            VexilFSStatus.DOWNLOADED_INDEX => "Checking update cache...",
            VexilFSStatus.READY_REQUIRES_ONLINE => "Couldn't connect to update server. Please try again.",
            _ => "",
        };

    /// <param name="onRetry">Called with the PUIDs of the saves that the player chose to keep, if there was a choice.</param>
    public static void ShowLoginFailureDialog(LoginResult result, Action<List<string>> onRetry)
    {
        var body = LoginFailureTexts.Explain(result.ResultCode);
        switch (result.ResultCode)
        {
            case FAILED_INVALID_CLIENT_VERSION or FAILED_CLIENT_LOAD_BALANCER_NO_SERVERS when TryGetAppUpdateLink(out var url):
                ShowDialog(
                    "Login Failed",
                    body,
                    [new("Update", DialogButtonTone.Neutral), new("Retry", DialogButtonTone.Neutral)],
                    response =>
                    {
                        onRetry([]);
                        if (response == DialogResponse.Option1)
                            World.Current.Get<Platform>().OpenWebAddress(url);
                    }
                );
                break;
            case FAILED_INVALID_CLIENT_VERSION or FAILED_CLIENT_LOAD_BALANCER_NO_SERVERS:
                ShowDialogOneButton("Login Failed", body, "Retry", () => onRetry([]));
                break;
            case FAILED_MULTIPLE_PROFILES:
                ResolveConflict();
                break;
            case FAILED_INSUFFICIENT_INFORMATION_SUPPLIED:
                ShowDialogOneButton(
                    "Error, did not provide a choice for merging all profiles",
                    "You must provide information on which game profiles you wish to keep for all games where there is a conflict",
                    "Try Again",
                    ResolveConflict
                );
                break;
            default:
                ShowDialogOneButton("Login Failed", body, "Try Again", () => onRetry([]));
                break;
        }

        void ResolveConflict() =>
            ClientAccountConflictResolutionDialogUI.DisplayConflictResolutionDialog(result.UserGameProfiles ?? [], onRetry);
    }

    public SceneObject Build() => TitlePicture.Create();

    /// <summary>The cover goes up at once, so that the first frame already shows it.</summary>
    public override void OnRegistered()
    {
        Cover.Show(InitialLoadingScreen);
        Cover.Object.Get<RandomTipDisplay>()!.OverrideTip("");
    }

    public void TryLogin(List<string> conflictResolutionChoices)
    {
        IsLoggingIn = true;
        Cover.Show(InitialLoadingScreen);
        LogIn(
            conflictResolutionChoices,
            result =>
            {
                Cover.Hide(InitialLoadingScreen);
                if (result.ResultCode == SUCCEEDED)
                    OnLoggedIn();
                else
                    ShowLoginFailureDialog(result, TryLogin);
            }
        );
    }

    /// <summary>Offers to log in again after the connection has ended.</summary>
    public void ShowDisconnectedDialog(LoginResultCode code)
    {
        Cover.Hide(InitialLoadingScreen);
        var body = $"You have disconnected from the server.\n\n{LoginFailureTexts.Explain(code)}";
        ShowDialogOneButton("Disconnected", body, "Reconnect", () => TryLogin([]));
    }

    protected override void OnStarted()
    {
        Client.WhenReady(() => TryLogin([]));
        BoardClient.onGameEnded += ClientEndMatchOverlayUI.LeaveActiveMatchAndShowUI;
    }

    protected override void OnUpdate()
    {
        var status = VexilFS.Instance.Status;
        if (status == VexilFSStatus.READY_REQUIRES_ONLINE)
            Cover.Object.Get<LoadingRetry>()!.Enable();
        Cover.Object.Get<RandomTipDisplay>()!.OverrideTip(GetStatusText(status));
    }

    private static void WaitUntilOnline(Action<LoginResultCode> onDone)
    {
        var client = Client.Instance;
        var deadline = client.Clock.RealTime + OnlineTimeoutSeconds;
        Async.Instance.Wait(
            () => LocalPlayer.IsOnline || !client.IsLoggedIn || client.Clock.RealTime > deadline,
            () =>
            {
                if (LocalPlayer.IsOnline)
                {
                    onDone(SUCCEEDED);
                    return;
                }

                // Otherwise the next attempt would take this connection for a good one.
                client.NetworkClient!.Disconnect(DisconnectReason.TIMEOUT);
                Async.Instance.Wait(() => !client.IsLoggedIn, () => onDone(FAILED_CLIENT_CONNECTION_TIMED_OUT));
            }
        );
    }

    private static void LoginSuccess()
    {
        AttributionIntegration.Instance.SendEvent("Login");
        ClientUI.Instance.ReturnToFrontEnd();
    }

    private static void AskForName() => ClientUI.Instance.GetScreen<ClientEnterNameUI>()!.Show(LoginSuccess);

    private void OnLoggedIn()
    {
        IsLoggingIn = false;
        if (Client.User!.DisplayName is not null)
        {
            LoginSuccess();
        }
        else if (ThirdPartyAuthProvider.Instance.TryGetDisplayName(out var name, out var type))
        {
            logger.Log($"Got displayname from : {type} of {name}");
            LocalPlayer.User!.SetThirdPartyDisplayName(name, type, isAccepted => (isAccepted ? (Action)LoginSuccess : AskForName)());
        }
        else
        {
            AskForName();
        }
    }
}
