/// <summary>Lists the unopened boosters and chests.</summary>
public sealed class ClientInventoryUI : ClientUIScreen;
