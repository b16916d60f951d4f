/// <content>
/// The checks of what a player may do now. The first failing check decides, and is shown to the player if feedback is asked for.
/// </content>
public sealed partial class PlayerState
{
    private const string Action = "Action";
    private const string Ability = "Ability";

    private readonly PlayerTurnInfo m_TempTurnInfo = new();
    private readonly List<ElementBits> costToTry = new(8);

    public bool HasPlayedACardThisTurn => m_CardsPlayedThisTurn.Count > 0 || m_TurnInfo.m_AbilitiesPlayedThisTurn.Count > 0;

    /// <summary>Sets up the actions and elements of a new turn.</summary>
    public void SetupTurnInfo()
    {
        m_TurnInfo.ResetInTurn();
        Grant(m_TurnInfo);
    }

    public void ItemPlayed(CardInPlay item) => m_TurnInfo.AddStat(item.Asset, 0);

    /// <summary>Updates the available elements from the current hero and items.</summary>
    public void UpdateElementAccess()
    {
        m_TempTurnInfo.ResetInTurn();
        Grant(m_TempTurnInfo);
        m_TurnInfo.UpdateGrantedElements(m_TempTurnInfo);
    }

    public bool CanPlayCard(CardInPlay _Card, Player? Target, bool ShowFeedback)
    {
        var asset = _Card.Asset;
        if (_Card.OnlyPlayableIfBuffsRemoved && m_BuffRemoversSinceLastTurn.Count == 0)
            return Refuse("You can't play this card unless one or more of your buffs have been removed since your last turn.");
        if (
            _Card.OnlyPlayableIfComboBuffInPlay
            && CardEffectProcessor.FilterBuffsInPlay(owner, CardType.Combo, Element.Any, BuffSelectEffectFilter.None).Count == 0
        )
            return Refuse("You can't play this card unless one you have a combo buff in play.");

        Board.UpdateDormancyAndRotatability();
        UpdateElementAccess();
        UpdateRestrictionsAndHeroBuffs(ClearAll: false);
        if (IsRestricted(RestrictionType.CannotPlayCards))
            return Refuse("You can't play cards.");
        if (asset.IsBuff && IsRestricted(RestrictionType.CannotBuff))
            return Refuse("You can't buff.");
        if (asset.IsDefend && IsRestricted(RestrictionType.CannotDefend))
            return Refuse("You can't defend.");
        if (_Card.IsAttack && !_CheckAttackStatus(_Card, Action, ShowFeedback))
            return false;
        if (asset.IsCombo)
        {
            if (IsRestricted(RestrictionType.CannotPlayCombos))
                return Refuse("You can't play combos.");
            if (IsRestricted(RestrictionType.CannotPlay3Or4CostCombos) && asset.ComboCost >= 3)
                return Refuse("You can't play 3 or 4 cost combos.");
            if (HasPlayedACardThisTurn)
                return Refuse("You can't play a combo as you've already used an action this turn.");
            if (!HasAccessToElementOrOrder(_Card))
                return Refuse("You do not have access to all the required elements.");
            if (!CanPayForCombo(_Card))
                return Refuse("You can't pay for this combo.");
        }
        else if (asset.IsItem && IsRestricted(RestrictionType.CannotWieldItems))
            return Refuse("You can't wield items.");

        if (HasPlayed(asset))
            return Refuse("You've already played one of these cards this turn.");
        if (HasUsedAbilityOf(asset))
            return Refuse("You've already used an ability on one of these cards this turn.");
        if (asset.IsItem || asset.IsCombo)
            return true;
        if (!HasAccessToElement(asset.element))
            return Refuse("You do not have access to the required element.");
        return m_TurnInfo.CanPlayElement(asset.element) || Refuse("You have used up your quota of the required element this turn.");

        bool Refuse(string message) => this.Refuse(_Card, Action, message, ShowFeedback);
    }

    /// <summary>Dormancy, restrictions and the card's attack recipient must be current.</summary>
    public bool CanUseAbility(CardInPlay _Card, int AbilityIndex, bool ShowFeedback)
    {
        var asset = _Card.Asset;
        if (IsRestricted(RestrictionType.CannotUseAbilities))
            return Refuse("You can't use abilities.");
        UpdateElementAccess();
        if (_Card.AbilityContainer(AbilityIndex) is not { } ability)
            return false;
        if (ability.m_AbilityType == AbilityType.Defend && IsRestricted(RestrictionType.CannotDefend))
            return Refuse("You can't defend.");
        if (ability.m_AbilityType == AbilityType.Attack && !_CheckAttackStatus(_Card, Ability, ShowFeedback))
            return false;
        if (_Card.OnlyPlayableOnHeroWhoHasTakenDamageThisTurn && !RecipientTookDamage(_Card))
            return Refuse("This ability is only playable on a hero who has taken damage this turn.");
        if (_Card.CannotBeUsedIfDeckIsEmpty && m_Deck.Count == 0)
            return Refuse("This ability can't be used if your deck is empty.");
        if (_Card.CannotBeUsedOnFirstTurn && TurnsPlayed == 0)
            return Refuse("This ability can't be used on your first turn.");
        if (_Card.IsDormant)
            return Refuse("This card is dormant.");
        if (CurrentPhase == Phase.None)
            return asset.IsHero || asset.IsItem || asset.IsCombo || HasAccessToElement(asset.element);

        if (HasPlayed(asset))
            return Refuse("You've played one of these cards this turn.");
        if (
            !IsHeroBuffed(HeroBuffType.AnyNumberOfAbilitiesThisTurn)
            && AbilitiesUsed() >= (IsHeroBuffed(HeroBuffType.ExtraAbilityThisTurn) ? 2 : 1)
        )
            return Refuse("You've already used your ability quota this turn.");
        if (HasUsedAbilityOf(asset))
            return Refuse("You've already used an ability on one of these cards this turn.");
        if (asset.IsHero || asset.IsCombo)
            return true;
        if (!HasAccessToElement(asset.element))
            return Refuse("You do not have access to the required element.");
        return m_TurnInfo.CanPlayElement(asset.element) || Refuse("You have used up your quota of the required element this turn.");

        bool Refuse(string message) => this.Refuse(_Card, Ability, message, ShowFeedback);
    }

    /// <summary>Returns whether an effect may use the ability. It shows no feedback, because the player did not choose it.</summary>
    public bool CanTriggerAbility(CardInPlay _Card, int AbilityIndex)
    {
        UpdateElementAccess();
        if (_Card.AbilityContainer(AbilityIndex) is { } ability)
        {
            if (ability.m_AbilityType == AbilityType.Defend && IsRestricted(RestrictionType.CannotDefend))
                return false;
            if (ability.m_AbilityType == AbilityType.Attack && CannotAttack())
                return false;
            if (_Card.OnlyPlayableOnHeroWhoHasTakenDamageThisTurn && !RecipientTookDamage(_Card))
                return false;
            if (_Card.CannotBeUsedIfDeckIsEmpty && m_Deck.Count == 0)
                return false;
        }
        return !_Card.IsDormant && m_TurnInfo.HasAccessToElement(_Card.Asset.element);
    }

    public bool CannotAttack() =>
        IsRestricted(RestrictionType.CannotAttack) || (IsRestricted(RestrictionType.OnlyOneAttackPerTurn) && HasAttackedThisTurn());

    public bool HasAttackedThisTurn()
    {
        foreach (var card in m_CardsPlayedThisTurn)
            if (card.Asset.IsAttack)
                return true;
        foreach (var use in m_TurnInfo.m_AbilitiesPlayedThisTurn)
            if (use.m_AbilityType == CardCategory.Attack)
                return true;
        return false;
    }

    /// <summary>Unaligned is always accessible. If no element is given, the order is tested.</summary>
    public bool HeroHasAccessToElementOrOrder(Element _Element, Order _Order) =>
        _Element == Element.Unaligned || (_Element == Element.None ? hero.Asset.OrderMatches(_Order) : hero.Asset.ElementMatches(_Element));

    public bool ItemsHaveAccessToElementOrOrder(Element _Element, Order _Order)
    {
        if (_Element == Element.Unaligned)
            return true;
        foreach (var item in m_Items)
            if (!item.IsDormant && (item.Asset.ElementMatches(_Element) || item.Asset.OrderMatches(_Order)))
                return true;
        return false;
    }

    public bool HasAccessToElement(Element _Element) =>
        HeroHasAccessToElementOrOrder(_Element, Order.None) || ItemsHaveAccessToElementOrOrder(_Element, Order.None);

    public bool HasAccessToElementOrOrder(CardInPlay _Card)
    {
        UpdateElementAccess();
        if (!_Card.Asset.IsCombo)
            return HasAccessToElement(_Card.Asset.element);
        foreach (var element in _Card.Asset.cost)
            if (!HasAccessToElement(element))
                return false;
        return true;
    }

    /// <summary>
    /// Returns whether the other player has access to an element that this one was granted this turn.
    /// </summary>
    public bool HasElementInCommonWithOtherPlayer(Player _OtherPlayer)
    {
        UpdateElementAccess();
        foreach (var uses in m_TurnInfo.Elements)
            if (_OtherPlayer.state.HasAccessToElement(uses.Element))
                return true;
        return false;
    }

    public Player.ComboFlags SetComboFlags(CardInPlay ComboCard) =>
        owner.SetElementAccessComboFlags()
        | (
            ComboCard.Asset.ElementMatches(ElementBits.Storm_Any) && IsHeroBuffed(HeroBuffType.CanUse1UnalignedCardForStormCombos)
                ? Player.ComboFlags.CanUseUnaligned
                : 0
        );

    public bool CanPayForCombo(CardInPlay ComboCard)
    {
        Board.CalcComboCostModifications(owner);
        ComboCard.Asset.CostList(this, log: false, costToTry);
        var flags = SetComboFlags(ComboCard);
        var wildcards = ComboCostWildcards;
        for (var rank = 0; rank <= CardAsset.MaxPaymentRank; rank++)
        {
            foreach (var card in m_Hand)
            {
                if (card == ComboCard || card.Asset.PaymentRank != rank)
                    continue;
                if ((flags & Player.ComboFlags.CanUseUnaligned) != 0 && card.Asset.ElementMatches(Element.Unaligned))
                {
                    wildcards++;
                    flags &= ~Player.ComboFlags.CanUseUnaligned;
                }
                else
                    card.Asset.ReduceCostList(ComboCard.Asset, costToTry, ref wildcards, flags);
            }
        }
        return costToTry.Count <= wildcards;
    }

    public void UnplayableFeedback(Player? player, CardInPlay? card, string title, string message)
    {
        player?.ShowModalDialog(card, title, message);
        Board.EventLog.Log(message, EventLog.VerboseLevel.Full);
    }

    private bool _CheckAttackStatus(CardInPlay _Card, string ActionAbility, bool ShowFeedback)
    {
        if (CannotAttack())
            return Refuse(_Card, ActionAbility, "You can't attack.", ShowFeedback);
        if (_Card.AttackRecipient is { } recipient)
            return !recipient.state.CheckForRestriction(RestrictionType.CannotBeAttacked)
                || Refuse(_Card, ActionAbility, "The target can't be attacked.", ShowFeedback);
        var hasTarget = false;
        foreach (var other in Board.Targets(owner, _Card, TargetType.Others, owner))
            hasTarget |= !other!.state.CheckForRestriction(RestrictionType.CannotBeAttacked);
        return hasTarget || Refuse(_Card, ActionAbility, "There are no attackable targets.", ShowFeedback);
    }

    private bool Refuse(CardInPlay card, string actionOrAbility, string message, bool showFeedback)
    {
        if (showFeedback)
            UnplayableFeedback(owner, card, $"{actionOrAbility} failed!", message);
        return false;
    }

    private static bool RecipientTookDamage(CardInPlay card) => card.AttackRecipient?.state.m_TurnInfo.TotalDamageReceivedThisTurn > 0;

    private bool HasPlayed(CardAsset asset)
    {
        foreach (var card in m_CardsPlayedThisTurn)
            if (card.Asset == asset)
                return true;
        return false;
    }

    private bool HasUsedAbilityOf(CardAsset asset)
    {
        foreach (var use in m_TurnInfo.m_AbilitiesPlayedThisTurn)
            if (!use.m_FromEffect && use.m_Card.Asset == asset)
                return true;
        return false;
    }

    private int AbilitiesUsed()
    {
        var count = 0;
        foreach (var use in m_TurnInfo.m_AbilitiesPlayedThisTurn)
            if (!use.m_FromEffect)
                count++;
        return count;
    }

    private void Grant(PlayerTurnInfo turn)
    {
        for (var stat = 0; stat < 3; stat++)
            turn.AddStat(hero.Asset, stat);
        foreach (var item in m_Items)
            if (!item.IsDormant)
                turn.AddStat(item.Asset, 0);
    }
}
