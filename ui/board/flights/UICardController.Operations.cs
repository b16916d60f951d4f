using Completion = System.Action<UICardAnim?>;

// The named operations. Each flies one route of the table.
public sealed partial class UICardController
{
    public void PlayAnim_DeckToHandFaceUp(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToHandFaceUp, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DeckToHand(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToHand, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DeckToHandQuick(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToHandQuick, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DiscardToHand(int seat, int runtimeID, int assetID, Completion? done)
    {
        if (seat == 0 && UIManager.GetCardInHand(seat, runtimeID, assetID) is null)
            logger.LogError("PlayAnim_DiscardToHand: GetCardInHand==null");
        Fly(DiscardToHand, new(seat, runtimeID, assetID), done);
    }

    public void PlayAnim_OpponentHandToBufflaneCardStore(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(OpponentHandToBufflaneCardStore, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_OpponentHandToBufflane(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(OpponentHandToBufflane, new(seat, runtimeID, assetID), done);

    public void PlayAnim_OpponentHandToHero(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(OpponentHandToHero, new(seat, runtimeID, assetID), done);

    public void PlayAnim_OpponentHandToDiscard(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(OpponentHandToDiscard, new(seat, runtimeID, assetID), done);

    public void PlayAnim_OpponentHandToDeck(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(OpponentHandToDeck, new(seat, runtimeID, assetID), done);

    public void PlayAnim_FromHeroToCardInPlay(int seat, int runtimeID, int assetID, UICardLocationData? from, Completion? done) =>
        Fly(FromHeroToCardInPlay, new(seat, runtimeID, assetID, from), done);

    public void PlayAnim_FromDeckToCardInPlay(int seat, int runtimeID, int assetID, UICardLocationData? from, Completion? done) =>
        Fly(FromDeckToCardInPlay, new(seat, runtimeID, assetID, from), done);

    public void PlayAnim_FromDiscardToCardInPlay(int seat, int runtimeID, int assetID, UICardLocationData? from, Completion? done) =>
        Fly(FromDiscardToCardInPlay, new(seat, runtimeID, assetID, from), done);

    public void PlayAnim_FromBuffLaneToCardInPlay(int seat, int runtimeID, int assetID, UICardLocationData? from, Completion? done) =>
        Fly(FromBuffLaneToCardInPlay, new(seat, runtimeID, assetID, from), done);

    public void PlayAnim_FromHandToCardInPlay(int seat, int runtimeID, int assetID, UICardLocationData? from, Completion? done) =>
        Fly(FromHandToCardInPlay, new(seat, runtimeID, assetID, from), done);

    public void PlayAnim_FromLocationToCardInPlay(int seat, int runtimeID, int assetID, UICardLocationData? from, Completion? done) =>
        Fly(FromLocationToCardInPlay, new(seat, runtimeID, assetID, from), done);

    public void PlayAnim_CardInPlayToLocation(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(CardInPlayToLocation, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_CardInPlayToHero(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(CardInPlayToHero, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_CardInPlayToDeck(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(CardInPlayToDeck, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_CardInPlayToDiscard(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(CardInPlayToDiscard, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_CardInPlayToBuffLane(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(CardInPlayToBuffLane, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_CardInPlayToHand(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(CardInPlayToHand, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_BuffLaneToDiscard(
        int seat,
        int runtimeID,
        int assetID,
        UICardLocationData? from,
        UICardLocationData? to,
        Completion? done
    ) => Fly(BuffLaneToDiscard, new(seat, runtimeID, assetID, from, to), done);

    public void PlayAnim_BuffLaneToHand(
        int seat,
        int runtimeID,
        int assetID,
        UICardLocationData? from,
        UICardLocationData? to,
        Completion? done
    ) => Fly(BuffLaneToHand, new(seat, runtimeID, assetID, from, to), done);

    public void PlayAnim_BuffLaneToDeck(
        int seat,
        int runtimeID,
        int assetID,
        UICardLocationData? from,
        UICardLocationData? to,
        Completion? done
    ) => Fly(BuffLaneToDeck, new(seat, runtimeID, assetID, from, to), done);

    public void PlayAnim_BuffLaneToHero(
        int seat,
        int runtimeID,
        int assetID,
        UICardLocationData? from,
        UICardLocationData? to,
        Completion? done
    ) => Fly(BuffLaneToHero, new(seat, runtimeID, assetID, from, to), done);

    public void PlayAnim_BuffLaneToBuffLane(
        int seat,
        int runtimeID,
        int assetID,
        UICardLocationData? from,
        UICardLocationData? to,
        Completion? done
    ) => Fly(BuffLaneToBuffLane, new(seat, runtimeID, assetID, from, to), done);

    public void PlayAnim_DeckToHero(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToHero, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DeckToDiscard(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToDiscard, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DeckToDeck(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToDeck, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DeckToDeckExtended(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DeckToDeckExtended, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DeckToBuffLane(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(DeckToBuffLane, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_DiscardToHero(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DiscardToHero, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DiscardToDeck(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DiscardToDeck, new(seat, runtimeID, assetID), done);

    public void PlayAnim_DiscardToBuffLane(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(DiscardToBuffLane, new(seat, runtimeID, assetID), done);

    public void PlayAnim_HeroToDiscard(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(HeroToDiscard, new(seat, runtimeID, assetID), done);

    public void PlayAnim_HeroToDeck(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(HeroToDeck, new(seat, runtimeID, assetID), done);

    public void PlayAnim_HeroToBuffLane(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(HeroToBuffLane, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_HandToDiscard(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(HandToDiscard, new(seat, runtimeID, assetID), done);

    public void PlayAnim_HandToDeck(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(HandToDeck, new(seat, runtimeID, assetID), done);

    public void PlayAnim_HandToHero(int seat, int runtimeID, int assetID, Completion? done) =>
        Fly(HandToHero, new(seat, runtimeID, assetID), done);

    public void PlayAnim_HandToBuffLane(int seat, int runtimeID, int assetID, UICardLocationData? to, Completion? done) =>
        Fly(HandToBuffLane, new(seat, runtimeID, assetID, Destination: to), done);

    public void PlayAnim_DeckToAnywhere(int seat, int runtimeID, int assetID, UICardLocationData to, Completion? done)
    {
        var route = to.m_location switch
        {
            UICardLocation.Deck => DeckToDeck,
            UICardLocation.DiscardPile => DeckToDiscard,
            UICardLocation.Hero => DeckToHero,
            UICardLocation.Bufflane => DeckToBuffLane,
            _ => null,
        };
        Fly(route, new(seat, runtimeID, assetID, Destination: to), done);
    }

    public void PlayAnim_DiscardToAnywhere(int seat, int runtimeID, int assetID, UICardLocationData to, Completion? done)
    {
        var route = to.m_location switch
        {
            UICardLocation.Deck => DiscardToDeck,
            UICardLocation.Hero => DiscardToHero,
            UICardLocation.Hand => DiscardToHand,
            UICardLocation.Bufflane => DiscardToBuffLane,
            _ => null,
        };
        Fly(route, new(seat, runtimeID, assetID, Destination: to), done);
    }

    public void PlayAnim_HeroToAnywhere(int seat, int runtimeID, int assetID, UICardLocationData to, Completion? done)
    {
        var route = to.m_location switch
        {
            UICardLocation.Deck => HeroToDeck,
            UICardLocation.DiscardPile => HeroToDiscard,
            UICardLocation.Bufflane => HeroToBuffLane,
            _ => null,
        };
        Fly(route, new(seat, runtimeID, assetID, Destination: to), done);
    }

    public void PlayAnim_HandToAnywhere(int seat, int runtimeID, int assetID, UICardLocationData to, Completion? done)
    {
        var route = to.m_location switch
        {
            UICardLocation.Deck => HandToDeck,
            UICardLocation.DiscardPile => HandToDiscard,
            UICardLocation.Hero => HandToHero,
            UICardLocation.Bufflane => HandToBuffLane,
            _ => null,
        };
        Fly(route, new(seat, runtimeID, assetID, Destination: to), done);
    }
}
