/// <summary>
/// Buffs are judged by looking ahead: the turns to come are run on the trial's board, until the buff has expired or
/// something is about to take it away.
/// </summary>
public sealed partial class Board
{
    /// <summary>Enough to bear any hit, and too little to be healed in vain.</summary>
    private const int NeutralHealth = 15;

    private const float MaxWastedShare = 0.75f;

    /// <summary>The card's hints, with those that its player's buffs lend it.</summary>
    public AIFlags CalculateCardFlags(Player player, CardInPlay CardPlayed)
    {
        var flags = CardPlayed.Asset.m_AIFlags;
        foreach (var buff in player.state.m_BuffsInPlay)
            if (buff.IsBuffValid && (buff.Asset.m_AIFlags & AIFlags.GiveUnrestrictedPlay) != 0)
                flags |= AIFlags.UnrestrictedPlay;
        return flags;
    }

    /// <summary>Corrects the score of a buff that a player has just put into play. The caller takes the trial back.</summary>
    public void ValidateBuffScore(Player player, Player other, CardInPlay CardPlayed, ref float Score) =>
        Score = new Foresight(this, player, other, CardPlayed).Validate(Score);

    private readonly struct Foresight(Board board, Player player, Player other, CardInPlay card)
    {
        private readonly AIFlags flags = board.CalculateCardFlags(player, card);

        private float BadChoice => board.m_AIProfile.m_BadChoiceFallback;

        private int Corners => card.Asset.NumCorners;

        public float Validate(float score)
        {
            if (Has(AIFlags.RequiresComboInHand) && !player.state.HasComboInHand())
                return BadChoice;
            if (Has(AIFlags.TempDamageReduction))
            {
                var isImmune = false;
                score -= player.state.CalcAIDamageReductionModifier(card, ref isImmune);
                if (isImmune)
                    return -999;
                if (!TryAddReductions(ref score))
                    return BadChoice;
            }
            if (Has(AIFlags.TempDOT | AIFlags.TempDOTHigh))
                return DamageOverTime(score);
            if (Has(AIFlags.DamageIncrease | AIFlags.HealingIncrease))
                return Increases();

            other.CheckBuffPhaseForAI();
            if (IsThreatened() || card.IsDormant)
                return BadChoice;
            return !Has(AIFlags.DisableActionRotation) ? score
                : HeldCorners() is { } held ? score + held
                : 0;
        }

        private bool Has(AIFlags any) => (flags & any) != 0;

        /// <summary>The opponent is about to take buffs away.</summary>
        private bool IsThreatened() => !Has(AIFlags.UnrestrictedPlay) && other.state.HasRemovalBuffInPlay();

        /// <summary>A shield is worth what it keeps away while it stands. False when it will not stand.</summary>
        private bool TryAddReductions(ref float score)
        {
            var sum = 0;
            for (var i = 0; i < Corners; i++)
            {
                card.ClearDamageHealMods();
                other.CheckBuffPhaseForAI();
                if (IsThreatened())
                    return false;
                sum += card.DamageReductions;
                if (card.HasExpired())
                    break;
                card.ClearDamageHealMods();
                player.CheckBuffPhaseForAI();
                sum += card.DamageReductions;
            }
            score += sum;
            return true;
        }

        /// <summary>
        /// Lowers the score of damage over time that keeps hitting shields. The card's marks show what its last corner met, so they
        /// are cleared only just before the next corner acts.
        /// </summary>
        private float DamageOverTime(float score)
        {
            var hits = 0;
            var reduced = 0;
            var immune = 0;
            for (var i = 0; i < Corners; i++)
            {
                if (card.IsBuffValid)
                {
                    hits++;
                    if (card.DamageReductions >= 1 && !player.state.HasBypassDamageReductionInPlay())
                        reduced++;
                    if (card.DamageImmunised)
                        immune++;
                }
                other.CheckBuffPhaseForAI();
                if (IsThreatened())
                    return BadChoice;
                if (card.HasExpired())
                    break;
                card.ClearDamageHealMods();
                player.CheckBuffPhaseForAI();
            }
            if (hits == 0)
                return score;
            var wasted = (float)(Has(AIFlags.TempDOTHigh) ? immune : Math.Max(reduced, immune)) / hits;
            return score * (1 - Math.Min(MaxWastedShare, wasted) / MaxWastedShare);
        }

        /// <summary>A buff that raises damage or healing is worth what it adds to the better of the two.</summary>
        private float Increases()
        {
            var wasted = 0;
            var damage = Increase(AIFlags.DamageIncrease, EffectType.Damage, ref wasted);
            var healing = Increase(AIFlags.HealingIncrease, EffectType.Heal, ref wasted);
            return wasted >= 2 ? BadChoice : Math.Max(damage, healing);
        }

        private float Increase(AIFlags flag, EffectType effect, ref int wasted)
        {
            if (!Has(flag))
            {
                wasted++;
                return 0;
            }
            StartAnew();
            CardEffectProcessor.FakeDoDamageOrHeal(player, card, effect);
            var atOnce = Net(effect);
            StartAnew();
            for (var i = 0; i < Corners; i++)
            {
                other.CheckBuffPhaseForAI();
                if (IsThreatened())
                {
                    wasted = 100;
                    break;
                }
                if (card.HasExpired())
                    break;
                player.CheckBuffPhaseForAI();
            }
            card.DamageReductions = Math.Max(card.DamageReductions - card.DamageIncreases, 0);
            card.HealReductions = Math.Max(card.HealReductions - card.HealIncreases, 0);
            var best = Math.Max(atOnce, Net(effect));
            if (best < 1)
                wasted++;
            return best;
        }

        private void StartAnew()
        {
            card.ClearDamageHealMods();
            player.state.health = other.state.health = NeutralHealth;
        }

        private float Net(EffectType effect)
        {
            var net = effect == EffectType.Damage ? card.DamageIncreases - card.DamageReductions : card.HealIncreases - card.HealReductions;
            return (effect == EffectType.Damage && card.DamageCapped) || net < 1 ? -999 : net;
        }

        /// <summary>What it is worth that the player's other buffs stay at the corners which they show. Nothing when another holds them already.</summary>
        private float? HeldCorners()
        {
            var sum = 0f;
            foreach (var buff in player.state.m_BuffsInPlay)
            {
                if (buff == card)
                    continue;
                if ((buff.Asset.m_AIFlags & AIFlags.DisableActionRotation) != 0)
                    return null;
                if (buff.IsCombo || !buff.Asset.HasCorners || buff.IsDormant)
                    continue;
                if (buff.Rotation != 0)
                {
                    player.state.ModifyBuffCornerRotations(-1);
                    sum += buff.CornerAIValue;
                    player.state.ModifyBuffCornerRotations(1);
                    sum -= buff.CornerAIValue;
                }
                else if ((buff.Asset.m_AIFlags & AIFlags.AsEntersPlay) == 0)
                    sum += buff.Asset.m_AIPlayValue;
            }
            return sum;
        }
    }
}
