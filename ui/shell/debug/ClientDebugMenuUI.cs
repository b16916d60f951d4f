/// <summary>The developers' menu.</summary>
public sealed class ClientDebugMenuUI : ClientUIScreen;
