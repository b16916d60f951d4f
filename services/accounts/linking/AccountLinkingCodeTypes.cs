namespace Tarvel.Infrastructure;

/// <summary>The kinds of linking code. A code is found only under the type for which it was created.</summary>
public static class AccountLinkingCodeTypes
{
    /// <summary>Typed into the game on another device.</summary>
    public const string Device = "accountLinking";

    /// <summary>Handed to the companion app.</summary>
    public const string CompanionApp = "companionApp";
}
