public static partial class CardEffectProcessor
{
    private const int MaxDamage = 99;

    private static readonly ulong DamageModifiers = Enum.GetValues<EffectType>()
        .Where(static type => type.IsDamageModifier())
        .Aggregate(0ul, static (all, type) => all | EffectIndex.BitOf(type));

    private static readonly Modifier ModifyDamage = _ModifyDamage;

    /// <summary>
    /// Damage to another player is modified by the dealer's cards, then by the target's. Self-damage is modified only by the
    /// player's cards as a target, and does not use the player's bypass.
    /// </summary>
    private static void DoDamage(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        var board = player.board;
        var targets = board.Targets(player, card, info.m_Target, attacker);
        var damage =
            info.m_Damage
            + info.m_ExtraCornerAmount
            + GetExtraDamageOrHeal(player, card, info.m_ExtraDamageHealType, info.m_ExtraDamageHealElement);
        if (info.m_MaxAmount >= 1)
            damage = Math.Min(damage, info.m_MaxAmount);
        player.state.CalculateDamageReductionBypass();
        var bypass = player.state.DamageReductionBypass;
        foreach (var target in targets)
            if (target is not null)
                Damage(player, target, card, effect, ref info, damage, bypass);
        board.EventLog.Log(Events.EventType.EndAttack, player.ID, card);
    }

    private static void Damage(
        Player player,
        Player target,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        int damage,
        int bypass
    )
    {
        var board = player.board;
        board.EventLog.LogAttackEvent(player, card, damage);
        player.Log($"{card.Name} : Base Damage {damage}");
        int amount;
        if (target == player)
        {
            amount = CalculateDamage(
                target,
                card,
                player,
                damage,
                forAttacker: false,
                effect.CannotBeIncreased,
                effect.BypassReductions,
                0
            );
            player.Log($"{card.Name} : Self damage {amount}");
        }
        else
        {
            var dealt = CalculateDamage(
                player,
                card,
                null,
                damage,
                forAttacker: true,
                effect.CannotBeIncreased,
                effect.BypassReductions,
                0
            );
            player.Log($"{card.Name} : Damage {dealt}");
            amount = CalculateDamage(
                target,
                card,
                player,
                dealt,
                forAttacker: false,
                effect.CannotBeIncreased,
                effect.BypassReductions,
                bypass
            );
        }
        target.state.m_TurnInfo.m_CanApplyFirstInTurnDamageReduction = false;
        if (target.state.IsDead || amount < 1)
            return;
        if (target == player && HealsInstead(target, card, effect, ref info, amount))
            return;

        var triggers = !effect.DoNotTriggerEffects;
        amount = AnnounceDamage(player, target, card, amount, triggers);
        if (amount < 1)
            return;
        ApplyDamage(player, target, card, amount);
        if (triggers)
            ProcessDamageReceivedAndDealtTriggers(target, card, amount, player);
        if (target.state.IsDead)
            HandleDeath(player, target, card, triggers);
    }

    private static bool HealsInstead(Player player, CardInPlay card, CardEffect effect, ref CardEffectInfo info, int amount)
    {
        player.state.UpdateRestrictionsAndHeroBuffs(ClearAll: false);
        if (!player.state.IsHeroBuffed(HeroBuffType.SelfDamageHealsInstead))
            return false;
        info.m_HealAmount = amount;
        info.m_ExtraCornerAmount = 0;
        info.m_ExtraDamageHealType = ExtraDamageHealType.None;
        info.m_Target = TargetType.Self;
        var none = new SpecificEffectInfo();
        DoHeal(player, card, effect, ref info, player, ref none);
        return true;
    }

    /// <summary>Fires the about-to-take-damage triggers, which may change or cancel the damage. Returns the new amount.</summary>
    private static int AnnounceDamage(Player player, Player target, CardInPlay card, int amount, bool triggers)
    {
        if (!triggers)
            return amount;
        var announced = new SpecificEffectInfo(card, TriggerType.AboutToTakeDamage, amount)
        {
            m_DamageBeingDealt = amount,
            m_TriggeringPlayer = player,
        };
        if (target.state.health - amount < 1)
            announced.AddTriggerType(TriggerType.OnKillingBlowAboutToBeReceived);
        target.ProcessDiscardPileHeroItemsAndBuffs(ref announced, player);
        return announced.m_DamageBeingDealt;
    }

    private static void ApplyDamage(Player player, Player target, CardInPlay card, int amount)
    {
        var turn = target.state.m_TurnInfo;
        turn.TotalDamageReceivedThisTurn += amount;
        turn.LargestDamageReceivedThisTurn = Math.Max(turn.LargestDamageReceivedThisTurn, amount);
        if (target.state.CurrentPhase == Phase.None)
        {
            turn.TotalDamageReceivedSinceLastTurn += amount;
            turn.LargestDamageReceivedSinceLastTurn = Math.Max(turn.LargestDamageReceivedSinceLastTurn, amount);
        }
        target.state.ModifyHealth(player, card, -amount);
        player.Log(
            $"{card.Name} applying {amount} damage to {target} || (Damage : (This turn {turn.LargestDamageReceivedThisTurn}, {turn.TotalDamageReceivedThisTurn}) (Since last turn {turn.LargestDamageReceivedSinceLastTurn}, {turn.TotalDamageReceivedSinceLastTurn})"
        );
    }

    private static void HandleDeath(Player player, Player target, CardInPlay card, bool triggers)
    {
        var board = player.board;
        if (triggers)
        {
            var killed = new SpecificEffectInfo(card, TriggerType.OnKillingBlowReceived, 0) { m_TriggeringPlayer = player };
            target.ProcessDiscardPileHeroItemsAndBuffs(ref killed, player);
        }
        if (!target.state.IsDead)
            return;
        if (!board.IsActivePlayer(target))
            board.HandleWinnerLoser(StartFromActivePlayer: false);
        if (target.state.CurrentPhase == Phase.Buff && target != player && !board.IsAITestingCards)
            board.GetController(player).OnKill(player, target, board.EventLog);
    }

    /// <summary>Returns the damage after one player's cards have modified it.</summary>
    /// <param name="player">The player whose cards are applied: first the dealer, then the target.</param>
    /// <param name="forAttacker">Whether that player deals the damage. The attacker argument is then null.</param>
    public static int CalculateDamage(
        Player player,
        CardInPlay source,
        Player? attacker,
        int baseDamage,
        bool forAttacker,
        bool ignoreIncreases,
        bool ignoreReductions,
        int reductionBypass
    )
    {
        var damage = new Calculation
        {
            Owner = player,
            Source = source,
            Attacker = attacker,
            Amount = baseDamage,
            Cap = MaxDamage,
            Bypass = reductionBypass,
            ForAttacker = forAttacker,
            IgnoreIncreases = ignoreIncreases,
            IgnoreReductions = ignoreReductions,
        };
        if (
            attacker is not null
            && source.IsOn4thCorner
            && source.GetCornerValueWithNull(attacker, ApplyCornerIncreases: false) != -1
            && IsHeroBuffed(attacker, HeroBuffType.Increase4thCornerDamageBy1)
        )
        {
            damage.Amount++;
            player.board.EventLog.LogDamageEvent(attacker, attacker.state.hero, 1);
            attacker.Log(
                $"{attacker} increased damage done from {source.Name} (4th Corner) by 1 to {damage.Amount}",
                EventLog.VerboseLevel.Full
            );
        }
        Modify(ref damage, DamageModifiers, ModifyDamage);

        // The hero's own reduction uses the full bypass, not what the cards have left of it.
        if (
            !forAttacker
            && !ignoreReductions
            && damage.Amount >= 1
            && reductionBypass < 2
            && IsHeroBuffed(player, HeroBuffType.ReduceDamageBy2)
        )
        {
            var reduction = reductionBypass == 1 ? 1 : 2;
            damage.Amount = Math.Max(damage.Amount - reduction, 0);
            player.Log(
                $"HeroBuffType.ReduceDamageBy2 reduced damage received from {source.Name} by {reduction} to {damage.Amount}",
                EventLog.VerboseLevel.Full
            );
        }
        player.HandleExpiredBuffs();
        return damage.Amount;
    }

    /// <summary>How much of an increase fits under the cap.</summary>
    public static int GetDamageIncrease(int damage, int increase, int cap) => damage >= cap ? 0 : Math.Min(increase, cap - damage);

    public static int GetExtraDamageOrHeal(Player player, CardInPlay card, ExtraDamageHealType type, Element element)
    {
        var state = player.state;
        var played = state.m_CardsPlayedThisTurn;
        switch (type)
        {
            case ExtraDamageHealType.StoredCards:
                return card.CardStore.Count;
            case ExtraDamageHealType.CardsPlayedThisTurn:
                return played.Count - (state.LastPlayedCardThisTurn == card ? 1 : 0);
            case ExtraDamageHealType.ReflectDamage:
                return state.ReflectDamage;
            case ExtraDamageHealType.ElementBuffsInPlay:
                var matching = 0;
                foreach (var buff in state.m_BuffsInPlay)
                    if (buff.Asset.ElementMatches(element))
                        matching++;
                return matching;
            case ExtraDamageHealType.AllCurrentRotationValues:
                var sum = 0;
                for (var i = 0; i < state.m_BuffsInPlay.Count; i++)
                    sum += Math.Max(0, state.m_BuffsInPlay[i].GetCornerValueWithNull(player, ApplyCornerIncreases: true));
                return sum;
            case ExtraDamageHealType.PlayedComboCost:
                return state.LastPlayedCardThisTurn is { Asset: { IsCombo: true } combo } ? combo.ComboCost : 0;
            case ExtraDamageHealType.ItemsInPlayX2:
                return state.m_Items.Count * 2;
            default:
                return 0;
        }
    }

    /// <summary>Runs a calculation with zero damage or healing, so that the AI can read what the cards in play would add.</summary>
    public static void FakeDoDamageOrHeal(Player player, CardInPlay card, EffectType type)
    {
        var effect = new CardEffect { m_Type = type };
        var info = new CardEffectInfo { m_ExtraDamageHealElement = Element.None };
        var pass = new SpecificEffectInfo(CardEffectContainerFlags.None);
        if (type == EffectType.Heal)
        {
            info.m_Target = TargetType.Self;
            DoHeal(player, card, effect, ref info, player, ref pass);
        }
        else if (type == EffectType.Damage)
        {
            info.m_Target = TargetType.Others;
            DoDamage(player, card, effect, ref info, player, ref pass);
        }
    }

    private static bool IsHeroBuffed(Player player, HeroBuffType buff)
    {
        player.state.UpdateRestrictionsAndHeroBuffs(ClearAll: false);
        return player.state.IsHeroBuffed(buff);
    }

    private static void _ModifyDamage(ref Calculation damage, CardInPlay card, CardEffectContainer container)
    {
        if (container.m_Flags != CardEffectContainerFlags.None || !ModifierHolds(in damage, card, container))
            return;
        var info = new CardEffectInfo();
        foreach (var effect in container.m_Effects)
        {
            if (!effect.m_Type.IsDamageModifier())
                continue;
            // On the receiving side, this effect also skips the rest of its container.
            if (!damage.ForAttacker && effect.m_Type == EffectType.ReduceDamageDone)
                return;
            if (!TakesPart(effect.m_Type, in damage))
                continue;
            effect.SetCardEffectInfo(damage.Owner, card, ref info);
            var before = damage.Amount;
            switch (effect.m_Type)
            {
                case EffectType.ReduceDamageReceived:
                    ReduceReceived(ref damage, card, in info);
                    break;
                case EffectType.IncreaseDamageDone:
                    IncreaseDone(ref damage, card, in info);
                    break;
                case EffectType.CapIncomingDamage:
                    CapDamage(ref damage, card, in info);
                    break;
                case EffectType.IncreaseDamageReceived:
                    IncreaseReceived(ref damage, card, in info);
                    break;
                case EffectType.ReduceDamageDone:
                    ReduceDone(ref damage, card, in info);
                    break;
            }
            if (damage.Amount != before)
                damage.Owner.board.Tally?.Count(effect);
        }
    }

    private static bool TakesPart(EffectType type, in Calculation damage) =>
        type switch
        {
            EffectType.IncreaseDamageDone => !damage.IgnoreIncreases && (damage.ForAttacker || !damage.IsNotSelf),
            EffectType.ReduceDamageDone => !damage.IgnoreReductions,
            EffectType.IncreaseDamageReceived => !damage.IgnoreIncreases && !damage.ForAttacker,
            EffectType.ReduceDamageReceived => !damage.IgnoreReductions && !damage.ForAttacker,
            _ => !damage.ForAttacker,
        };

    private static void ReduceReceived(ref Calculation damage, CardInPlay card, in CardEffectInfo info)
    {
        if (damage.Amount < 1)
            return;
        if (info.m_FirstInTurn && (card.ReducedDamageThisTurn || !damage.Owner.state.m_TurnInfo.m_CanApplyFirstInTurnDamageReduction))
            return;
        card.ReducedDamageThisTurn = true;
        if ((!damage.IsNotSelf && info.m_Target == TargetType.Others) || !FitsSource(in damage, in info))
            return;
        if (Reduce(ref damage, info.m_Value + info.m_ExtraCornerAmount) is not (var amount and >= 1))
            return;
        card.DamageReductions += amount;
        damage.Owner.Log(
            $"{card.Name} reduced damage received from {damage.Source.Name} by {amount} to {damage.Amount}",
            EventLog.VerboseLevel.Full
        );
        TellReduction(in damage, card, amount);
    }

    private static void ReduceDone(ref Calculation damage, CardInPlay card, in CardEffectInfo info)
    {
        if (damage.Amount < 1 || !FitsSource(in damage, in info))
            return;
        if (Reduce(ref damage, info.m_Value) is not (var amount and >= 1))
            return;
        damage.Owner.Log(
            $"{card.Name} reduced damage done from {damage.Source.Name} by {amount} to {damage.Amount}",
            EventLog.VerboseLevel.Full
        );
        TellReduction(in damage, card, amount);
    }

    /// <summary>Applies a damage reduction, less the part that is bypassed, and returns the amount that it took off.</summary>
    private static int Reduce(ref Calculation damage, int amount)
    {
        var bypassed = Math.Clamp(amount, 0, Math.Max(0, damage.Bypass));
        damage.Bypass -= bypassed;
        amount -= bypassed;
        if (amount < 1)
            return 0;
        damage.Amount = Math.Max(damage.Amount - amount, 0);
        damage.Source.DamageReductions += amount;
        foreach (var buff in Raisers(damage.Attacker))
            if (RaisesDamage(buff))
                buff.DamageReductions += amount;
        return amount;
    }

    private static void TellReduction(in Calculation damage, CardInPlay card, int amount)
    {
        damage.Owner.board.EventLog.LogDamageEvent(damage.Owner, card, -amount);
        Tell(in damage, card, TriggerType.OnDamageReduced, null);
    }

    private static void IncreaseDone(ref Calculation damage, CardInPlay card, in CardEffectInfo info)
    {
        var source = damage.Source.Asset;
        if (
            (!info.m_IncludeSelfDamage && !damage.IsNotSelf)
            || (source.IsItem && info.m_CardCategory != CardCategory.Item)
            || (info.m_ExcludeHero && source.IsHero)
        )
            return;
        if (!FitsSource(in damage, in info) || !source.ElementMatches(info.m_Element))
            return;
        if (info.m_NextOnly && !card.NextOnly)
            return;
        if (info.m_AdjacentBuff && !IsBeside(damage.Owner.state.m_BuffsInPlay, damage.Source, card, info.m_LeftRight))
            return;

        var wanted = info.m_Value + GetExtraDamageOrHeal(damage.Owner, card, info.m_ExtraDamageHealType, info.m_ExtraDamageHealElement);
        if (Increase(ref damage, wanted) is var amount and >= 1)
        {
            card.DamageIncreases += amount;
            damage.Owner.Log(
                $"{card.Name} increased damage done from {damage.Source.Name} by {amount} to {damage.Amount}",
                EventLog.VerboseLevel.Full
            );
            damage.Owner.board.EventLog.LogDamageEvent(damage.Owner, card, amount);
        }
        card.NextOnly = false;
    }

    private static void IncreaseReceived(ref Calculation damage, CardInPlay card, in CardEffectInfo info)
    {
        var source = damage.Source.Asset;
        if (
            (!info.m_IncludeSelfDamage && !damage.IsNotSelf)
            || (info.m_ExcludeHero && source.IsHero)
            || !FitsSource(in damage, in info)
            || !source.ElementMatches(info.m_Element)
        )
            return;
        if (Increase(ref damage, info.m_Value) is not (var amount and >= 1))
            return;
        damage.Owner.Log(
            $"{card.Name} increased damage received from {damage.Source.Name} by {amount} to {damage.Amount}",
            EventLog.VerboseLevel.Full
        );
        damage.Owner.board.EventLog.LogDamageEvent(damage.Owner, card, amount);
    }

    private static int Increase(ref Calculation damage, int wanted)
    {
        var amount = GetDamageIncrease(damage.Amount, wanted, damage.Cap);
        if (amount >= 1)
            damage.Amount += amount;
        return amount;
    }

    private static void CapDamage(ref Calculation damage, CardInPlay card, in CardEffectInfo info)
    {
        if (!FitsSource(in damage, in info))
            return;
        foreach (var buff in Raisers(damage.Attacker))
            if (RaisesDamage(buff))
                buff.DamageCapped = true;
        damage.Cap = Math.Min(damage.Cap, info.m_MaxAmount);
        damage.Source.DamageCapped = true;
        if (damage.Cap <= 0)
            damage.Source.DamageImmunised = true;
        if (damage.Amount > damage.Cap)
        {
            damage.Owner.Log(
                $"{card.Name} capped damage received from {damage.Source.Name} to {info.m_MaxAmount}",
                EventLog.VerboseLevel.Full
            );
            damage.Owner.board.EventLog.LogDamageCapEvent(damage.Owner, card, damage.Cap);
            Tell(in damage, card, TriggerType.OnDamageCapped, card);
        }
        damage.Amount = Math.Min(damage.Amount, damage.Cap);
    }

    private static bool FitsSource(in Calculation damage, in CardEffectInfo info) =>
        damage.Source.Asset.CategoryMatches(info.m_CardCategory) && info.m_CardType.Matches(damage.Source.Asset.GetCardType());

    private static CardList Raisers(Player? attacker) => attacker?.state.m_BuffsInPlay ?? CardList.None;

    private static bool RaisesDamage(CardInPlay buff) => (buff.Asset.m_AIFlags & AIFlags.DamageIncrease) != 0;

    /// <summary>Returns whether the source is next to the modifying card in the lane, on the given side of that card.</summary>
    private static bool IsBeside(CardList lane, CardInPlay source, CardInPlay card, LeftRight side)
    {
        var place = lane.IndexOf(source);
        if (place < 0)
            return false;
        var distance = lane.IndexOf(card) - place;
        return side switch
        {
            LeftRight.Left => distance == 1,
            LeftRight.Right => distance == -1,
            _ => Math.Abs(distance) == 1,
        };
    }
}
