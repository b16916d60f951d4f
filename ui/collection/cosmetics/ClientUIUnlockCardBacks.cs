/// <summary>Unlocks and chooses card backs, for the player or for one deck.</summary>
[UIToastSafe]
public sealed class ClientUIUnlockCardBacks : ClientUIUnlockableChooser<CardBack>, IRegisteredUI
{
    public ClientUIUnlockCardBacks()
        : base(CosmeticLayout.CardBacks, "collections/collectables/cardbacks") => PageTitle = "Card Backs";

    /// <summary>Switches to this screen, to choose what every deck uses that has no choice of its own.</summary>
    public static void ShowForPlayer() =>
        ClientUI
            .Instance.SwitchScreen<ClientUIUnlockCardBacks>()
            ?.ConfigureForPlayer(static user => user.CardBack, static (user, value) => user.CardBack = value);

    protected override UIUnlockable<CardBack> CreateEntry() => new UIUnlockableCardBack();

    protected override string GetAssetTypeName() => "Card Back";
}
