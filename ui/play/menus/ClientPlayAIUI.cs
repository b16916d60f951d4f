using System.Numerics;
using CardData;
using Tarvel.Infrastructure;
using static ClientSelectDeckUI;

/// <summary>Offers a practice match against the AI of each order.</summary>
public sealed class ClientPlayAIUI : ClientIntermediateMenuUI<PlayAIUIMenuOption>, IRegisteredUI
{
    /// <summary>The root of the marks of opponents whose starter deck is still to be won.</summary>
    public const string UnseenItemPath = "play/ai";

    private const float UnrollStaggerSeconds = 0.06f;

    private readonly NetworkBehaviourRef<LobbyManagerClient> lobbyManager = new();

    public ClientPlayAIUI() => PageTitle = "Practice";

    protected override Vector2 OptionSize => OpponentBanner.Size;

    protected override float OptionGap => 4;

    /// <param name="orderName">The name of an <see cref="Order"/>.</param>
    public void CreateAIMatch(string orderName) =>
        this.WhileActive.CallUnderCover<bool>(
            reply => lobbyManager.Value!.CanFormOrJoinLobby(LobbyType.Private, reply),
            canForm =>
            {
                if (canForm)
                    CreateAIMatchInner(orderName);
                else
                    Refuse("Cannot create new match", "Please confirm any pending matchmaking or challenges first");
            },
            refusal: false
        );

    public void CreateAIMatchInner(string orderName)
    {
        var order = Enum.Parse<Order>(orderName);
        ConfigureAndShow(SelectDeckUIOptions.AllowChoose | SelectDeckUIOptions.AllowEdit, deck => FormLobby(order, deck));
    }

    protected override IReadOnlyList<PlayAIUIMenuOption> CreateOptions() =>
        [
            .. StarterDeckLooks.Orders.Select(order => new PlayAIUIMenuOption
            {
                starterDeck = AIOpponentDecks.Instance.TryGetDeck(order)!.Deck,
                starterDeckImage = StarterDeckLooks.PictureOf(order),
                UnseenItemKey = $"{UnseenItemPath}/{order}",
                onSelected = () => CreateAIMatch(order.ToString()),
            }),
        ];

    protected override SceneObject CreateOptionObject() => new OpponentBanner().Build();

    protected override void BuildOption(PlayAIUIMenuOption option, SceneObject optionObject)
    {
        base.BuildOption(option, optionObject);
        var delay = Array.IndexOf(optionObjects, optionObject) * UnrollStaggerSeconds;
        optionObject.Get<FrontEndImageButton>()!.recolourer!.Colour = option.starterDeck.Hero.order1.Colour();
        optionObject.Get<OpponentBanner>()!.Show(option, delay);
    }

    private static void ShowMainMenu() => ClientUI.Instance.SwitchScreen<ClientMainMenuUI>();

    private static void Refuse(string title, string body) => PopupDialog.ShowDialogOneButton(title, body, "OK", ShowMainMenu);

    /// <summary>The deck list is the current screen by now. The lobby's first update leads on from there.</summary>
    private void FormLobby(Order order, IDeck? deck)
    {
        if (deck is null || lobbyManager.Value is not { } lobbies)
        {
            ShowMainMenu();
            return;
        }
        this.WhileAlive.CallUnderCover<LobbyId?>(
            reply => lobbies.FormPrivateAIStarterLobby(order, deck.Id, reply),
            static lobbyId =>
            {
                if (lobbyId is null)
                    Refuse("Failed to create match", "Please try again later");
            },
            refusal: null
        );
    }
}
