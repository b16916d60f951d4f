/// <summary>Unlocks and chooses playmats, for the player or for one deck.</summary>
[UIToastSafe]
public sealed class ClientUIUnlockPlaymats : ClientUIUnlockableChooser<Playmat>, IRegisteredUI
{
    public ClientUIUnlockPlaymats()
        : base(CosmeticLayout.Playmats, "collections/collectables/playmats") => PageTitle = "Playmats";

    /// <summary>Switches to this screen, to choose what every deck uses that has no choice of its own.</summary>
    public static void ShowForPlayer() =>
        ClientUI
            .Instance.SwitchScreen<ClientUIUnlockPlaymats>()
            ?.ConfigureForPlayer(static user => user.Playmat, static (user, value) => user.Playmat = value);

    protected override UIUnlockable<Playmat> CreateEntry() => new UIUnlockablePlaymat();

    protected override string GetAssetTypeName() => "Playmat";
}
