/// <summary>
/// Bit sets of the triggers, timings and effect types in some containers. A pass uses it to skip cards that cannot react, which is
/// nearly all of them.
/// </summary>
internal readonly record struct EffectIndex(ulong Triggers, ulong Effects, byte Moments)
{
    /// <summary>Mimicry is checked after every change in play, so it has its own bit apart from the other bespoke effects.</summary>
    private const int MimicryBit = 63;

    public static EffectIndex Of(CardEffectContainer[] containers)
    {
        EffectIndex all = default;
        foreach (var container in containers)
        {
            all |= new EffectIndex(BitOf(container.m_Trigger.m_Type), 0, (byte)(1 << (int)container.m_Flags));
            foreach (var effect in container.m_Effects)
                all |= new EffectIndex(0, BitOf(effect.m_Type) | BitOf(effect.m_Type, effect.m_BespokeEffectType), 0);
        }
        return all;
    }

    public static ulong BitOf(TriggerType trigger) => 1ul << (int)trigger;

    public static ulong BitOf(EffectType effect, BespokeEffectType bespoke = BespokeEffectType.None) =>
        1ul << (bespoke == BespokeEffectType.MimickingMudlings ? MimicryBit : (int)effect);

    /// <summary>Returns false if no container can run in the pass, and true if one might.</summary>
    public bool MayReact(in SpecificEffectInfo pass) =>
        (Triggers & pass.m_TriggerTypes) != 0
        && (Moments & 1 << (int)pass.m_Flags) != 0
        && (pass.m_SpecificEffectType == EffectType.None || (Effects & BitOf(pass.m_SpecificEffectType, pass.m_SpecificBespokeType)) != 0);

    public static EffectIndex operator |(EffectIndex one, EffectIndex other) =>
        new(one.Triggers | other.Triggers, one.Effects | other.Effects, (byte)(one.Moments | other.Moments));
}
