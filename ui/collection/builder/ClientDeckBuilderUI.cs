/// <summary>Edits a deck, or shows the card library.</summary>
public sealed class ClientDeckBuilderUI : ClientUIScreen
{
    [Flags]
    public enum BuildDeckUIOptions
    {
        None = 0,
        AllowBuilding = 1,
        ShowStats = 2,
    }

    public void Configure(UserDeck? deck, BuildDeckUIOptions options) =>
        PageTitle = options.HasFlag(BuildDeckUIOptions.AllowBuilding) ? deck!.FrontFacingName : "Card Library";
}
