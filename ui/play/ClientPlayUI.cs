/// <summary>Offers practice, casual and ranked play.</summary>
public sealed class ClientPlayUI : ClientUIScreen;
