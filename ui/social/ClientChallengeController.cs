/// <summary>Presents challenges between friends.</summary>
public sealed class ClientChallengeController : ClientUIController;
