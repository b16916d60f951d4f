/// <summary>Offers a practice match against each order.</summary>
public sealed class ClientPlayAIUI : ClientUIScreen;
