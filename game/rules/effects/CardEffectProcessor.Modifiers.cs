public static partial class CardEffectProcessor
{
    /// <summary>The inputs and the running total of one damage or healing calculation.</summary>
    private ref struct Calculation
    {
        public required Player Owner;
        public required CardInPlay Source;
        public required Player? Attacker;
        public required int Amount;
        public EffectType HealType;
        public int Cap;
        public int Bypass;
        public bool ForAttacker;
        public bool IgnoreIncreases;
        public bool IgnoreReductions;

        public readonly bool IsSelfInflicted => Owner == Attacker;
    }

    private delegate void Modifier(ref Calculation calculation, CardInPlay card, CardEffectContainer container);

    /// <summary>Lets every card in play modify an amount, in the same order as a pass.</summary>
    private static void Modify(ref Calculation calculation, ulong effects, Modifier modify)
    {
        var player = calculation.Owner;
        var state = player.state;
        if (player.board.TrySkipPass(mayReact: (state.InPlayIndex.Effects & effects) != 0))
            return;
        if (state.LastDiscardedCard is { IsActiveOnTopOfDiscardPile: true } top)
            Each(ref calculation, top, top.EffectContainers, top.Behaviour.Index);
        Each(ref calculation, state.hero, state.hero.EffectContainers, state.hero.Behaviour.Index);

        foreach (var item in new IteratorScope(state.m_Items, player.board))
            if (!item.IsDormant)
                Each(ref calculation, item, item.EffectContainers, item.Behaviour.Index);
        foreach (var buff in new IteratorScope(state.m_BuffsInPlay, player.board))
        {
            if (!buff.IsBuffValid)
                continue;
            Each(ref calculation, buff, buff.EffectContainers, buff.Behaviour.Index);
            if (buff.IsBuffWithCorners && buff.IsBuffValid)
                Each(ref calculation, buff, buff.CornerEffectContainers, buff.CurrentCorner.Index);
        }

        void Each(ref Calculation calculation, CardInPlay card, CardEffectContainer[] containers, in EffectIndex index)
        {
            if ((index.Effects & effects) == 0 && player.board.SkipsIdlePasses)
                return;
            foreach (var container in containers)
                modify(ref calculation, card, container);
        }
    }

    /// <summary>Tests a modifier's conditions, with the source of the damage or healing as the triggering card.</summary>
    private static bool ModifierHolds(in Calculation calculation, CardInPlay card, CardEffectContainer container)
    {
        // A pass for one effect type does not use up a condition that holds once per buff phase.
        var pass = new SpecificEffectInfo(EffectType.Damage) { m_TriggeringCard = calculation.Source };
        return ConditionsMet(calculation.Owner, card, container, container.m_Flags, calculation.Attacker, in pass);
    }

    /// <summary>Fires a trigger on the card that modified the amount.</summary>
    private static void FireTrigger(in Calculation calculation, CardInPlay card, TriggerType trigger, CardInPlay? triggeringCard)
    {
        var pass = new SpecificEffectInfo(trigger) { m_TriggeringCard = triggeringCard };
        ProcessSingleBuff(calculation.Owner, card, ref pass, calculation.Attacker ?? calculation.Owner);
    }
}
