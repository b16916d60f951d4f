using Tarvel.Infrastructure;
using static PopupDialog;

/// <summary>Acts on the invite links that the game is opened with. A link waits until the player is online.</summary>
public sealed class ClientDeepLinkHooks : ClientUIController
{
    public const string FriendInvitePath = "share-friend-invite";
    public const string ChallengeInvitePath = "share-challenge-invite";

    private static readonly Logger logger = Logging.GetLogger(typeof(ClientDeepLinkHooks));

    private readonly NetworkBehaviourRef<FriendListClient> friendListClient = new();
    private DeepLinkReceiver deepLinkReceiver = null!;

    protected override void OnStarted()
    {
        deepLinkReceiver = World.Find<DeepLinkReceiver>() ?? World.Add(new SceneObject("Deep links")).Add<DeepLinkReceiver>();
    }

    protected override void OnUpdate()
    {
        if (!deepLinkReceiver.IsEventPending() || friendListClient.Value is not { } friendList)
            return;

        var path = deepLinkReceiver.GetEventUrlPath();
        var puid = PuidUtils.NormalisePuid(deepLinkReceiver.GetEventUrlQuery("puid"));
        deepLinkReceiver.ClearEvent();
        if (path is not (FriendInvitePath or ChallengeInvitePath))
        {
            logger.LogError($"Unknown deeplink path: {path}");
            return;
        }

        friendList.AddFriendByPuid(
            puid,
            markAsNewItem: true,
            isAdded =>
            {
                if (this == null)
                    return;
                Toasts.Show(isAdded ? "Friend added" : "The sender of that invite could not be added", "friends");
                if (path == ChallengeInvitePath)
                    ClientUI.Instance.QueueUserInteraction(frontEnd: true, () => OfferChallenge(puid));
            }
        );
    }

    private static void CompleteInteraction() => ClientUI.Instance.UserInteractionComplete(frontEnd: true);

    /// <summary>Every path completes the interaction, which otherwise would hold back all later popovers.</summary>
    private void OfferChallenge(string puid) =>
        this.WhileAlive.CallUnderCover<DisplayName?>(
            (reply, _) => friendListClient.Value!.LookupDisplayNameByPuid(puid, reply),
            name =>
            {
                if (name is null)
                    CompleteInteraction();
                else
                    AskToChallenge(puid, name);
            },
            onFailed: CompleteInteraction
        );

    private static void AskToChallenge(string puid, DisplayName name) =>
        ShowDialog(
            "Issue Challenge",
            $"Would you like to challenge {name.EscapedBaseName} to a match?",
            [new("Yes", DialogButtonTone.Positive), new("No", DialogButtonTone.Negative)],
            response =>
            {
                CompleteInteraction();
                if (response == DialogResponse.Option1)
                    ClientUI.Instance.ChallengeController.Challenge(puid, name);
            }
        );
}
