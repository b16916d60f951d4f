/// <summary>Lists the player's missions.</summary>
public sealed class ClientMissionsUI : ClientUIScreen;
