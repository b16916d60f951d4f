/// <summary>Shows the two players of a forming match, and counts down to it.</summary>
[ClientUIOverlay(typeof(ClientTopBarOverlayUI), show: false)]
public sealed class ClientLobbyFormationUI : ClientUIScreen;
