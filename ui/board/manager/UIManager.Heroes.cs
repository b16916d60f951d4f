using CardData;

// Heroes, play mats and card backs.
public sealed partial class UIManager
{
    /// <param name="playmat">Null for the mat of the hero's order.</param>
    /// <param name="cardback">Null for the first card back of the table.</param>
    public static void SetHero(int playerID, int runtimeID, int assetID, Sprite? playmat, Sprite? cardback)
    {
        if (RowOf(playerID) is not { } row)
            return;

        SetPlayerCardBack(playerID, cardback ?? UIHelpers.GetCardBackSprite(0));
        row.Hero.SetHero(playerID, runtimeID, assetID);
        GetDialogManager()!.GetIntroDialog().SetHeroImage(playerID, runtimeID, assetID);
        if (playmat is not null)
        {
            SetPlayMat(row, playmat, Color.White);
            return;
        }

        var order = (int)(CardsAsset.FindCard(assetID)?.order1 ?? Order.Unaligned);
        SetPlayMat(row, UIHelpers.GetPlayMatSprite(order), UIHelpers.GetPlayMatSpriteColor(order));
    }

    public static void SetHero(int playerID, int runtimeID, int assetID, int health)
    {
        SetHero(playerID, runtimeID, assetID, playmat: null, cardback: null);
        SetHeroHealth(playerID, health);
    }

    /// <summary>Gives a seat a mat of the <see cref="PlayMatSprites"/> table.</summary>
    public static void SetBuffLaneImage(int PlayerID, int spriteindex)
    {
        if (RowOf(PlayerID) is { } row)
            SetPlayMat(row, UIHelpers.GetPlayMatSprite(spriteindex), Color.White);
    }

    public static UIHeroCard? GetHero(int playerID) => RowOf(playerID)?.Hero;

    public static void SetHeroHealth(int playerID, int health)
    {
        GetHero(playerID)?.SetHeroHealth(health);
        GetDialogManager()?.GetIntroDialog().SetHero(playerID, health);
    }

    public static void SetHeroPlayerName(int playerID, string name)
    {
        GetHero(playerID)?.SetHeroPlayerName(name);
        GetDialogManager()?.GetIntroDialog().SetHeroName(playerID, name);
    }

    public static void SetHeroCardHasAbility(int playerID, bool hasability, bool isuseable) =>
        GetHero(playerID)?.SetHeroCardHasAbility(hasability, isuseable);

    public static void SetHeroCardStore(int playerID, int numCardStoreCards)
    {
        GetHero(playerID)?.m_cardinfo.SetNumStoreCards(numCardStoreCards);
        GetHero(playerID)?.SetHeroNumStorecards(numCardStoreCards);
    }

    public static void SetHeroNumItems(int playerID, int numitems) => GetHero(playerID)?.SetHeroNumItems(numitems);

    public static bool IsHeroToggleOn(int playerID) => GetHero(playerID)?.IsToggleOn() ?? false;

    public static void ShowHeroToggle(int playerID, bool bFlag) => GetHero(playerID)?.ShowHeroToggle(bFlag);

    public static void ClearAllHeroToggles()
    {
        for (var seat = 0; seat < MaxPlayers; seat++)
            ShowHeroToggle(seat, false);
    }

    /// <summary>Lights up the seat whose turn it is; -1 for none.</summary>
    public static void ShowTurnOf(int playerID)
    {
        for (var seat = 0; seat < MaxPlayers; seat++)
            RowOf(seat)?.ShowTurn(seat == playerID);
    }

    public static Sprite? GetPlayerCardBack(int playerID) => RowOf(Math.Clamp(playerID, 0, MaxPlayers - 1))?.CardBack;

    private static void SetPlayMat(SeatRow row, Sprite sprite, Color color)
    {
        // Dimmed, so that the cards on it stand out.
        const float brightness = 0.82f;
        row.PlayMat.Sprite = sprite;
        row.PlayMat.Color = color * new Color(brightness, brightness, brightness);
    }

    private static void SetPlayerCardBack(int seat, Sprite sprite)
    {
        var row = RowOf(seat)!;
        if (row.CardBack == sprite)
            return;

        row.CardBack = sprite;
        row.Deck.SetBack(sprite);
        foreach (var back in BacksOf(seat)?.Backs ?? [])
            back.Sprite = sprite;
    }
}
