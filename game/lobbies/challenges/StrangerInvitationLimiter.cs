/// <summary>
/// Limits a player's challenges to people who do not have them as a friend. Friend lists are one-sided, so anyone who knows a
/// name can send those.
/// </summary>
public sealed class StrangerInvitationLimiter() : PlayerLimiter(burst: 5, refillSeconds: 60);
