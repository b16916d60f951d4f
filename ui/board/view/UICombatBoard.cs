using System.Numerics;
using CardData;

/// <summary>
/// A board view that shows attacks, heals and deaths wherever a subclass says that cards and heroes are. An attack charges on
/// its card under a number, may be modified, flies to a hero, lands and ends; others may begin and end inside it.
/// </summary>
public abstract partial class UICombatBoard : UIBaseBoard
{
    private const string SignedFormat = "+#;-#;0";

    private readonly Stack<AttackVFXInfo> attackVFXStack = [];

    /// <summary>The parent of the floating numbers. Without one, no numbers are shown.</summary>
    protected SceneObject? hitMarkCanvas { get; set; }

    /// <summary>The parent of all other effects. Without one, none are shown.</summary>
    protected SceneObject? effectLayer { get; set; }

    protected static EventConfig Settings => EventConfig.Instance ?? new EventConfig();

    protected static EventEffectConfig Effects => EventEffectConfig.Instance;

    public static Element CardElement(int assetID) => CardsAsset.FindCard(assetID)?.element ?? Element.Unaligned;

    public static Order CardOrder(int assetID) => CardsAsset.FindCard(assetID)?.MainOrder() ?? Order.Unaligned;

    public abstract RectPlacement? HeroPosition(int playerID);

    /// <summary>Null when the card is not in the player's lane.</summary>
    public abstract RectPlacement? BuffPosition(int playerID, int cardID);

    public abstract RectPlacement? PlayedCardPosition();

    public abstract RectPlacement? DiscardPosition(int playerID);

    public RectPlacement? CardPosition(int playerID, int cardID) => CardPosition(playerID, cardID, out _);

    /// <summary>Where a card acts from.</summary>
    /// <param name="isBuff">False only for the card in play, which is large.</param>
    public abstract RectPlacement? CardPosition(int playerID, int cardID, out bool isBuff);

    /// <summary>Where a card modifies another's attack from; never the card in play.</summary>
    public abstract RectPlacement? CardPosition2(int playerID, int cardID, out bool isBuff);

    public abstract bool IsPlayedCard(int playerID, int cardID);

    public abstract Element HeroElement(int playerID);

    public abstract Order HeroOrder(int playerID);

    public override void BeginAttack(int playerID, int cardID, int assetID, int value) =>
        BeginCast(playerID, cardID, assetID, value, isHeal: false);

    public override void BeginHeal(int playerID, int cardID, int assetID, int value) =>
        BeginCast(playerID, cardID, assetID, value, isHeal: true);

    public override void AddDamageModifier(int playerID, int cardID, int assetID, int value) =>
        AddModifier(playerID, cardID, assetID, value, value < 0 ? Effects.damageDecrease : Effects.damageIncrease);

    public override void AddDamageCap(int playerID, int cardID, int assetID, int value) =>
        AddModifier(playerID, cardID, assetID, value, Effects.damageCap, format: "0"); // "+2" would read as 2 more damage

    public override void AddHealthCap(int playerID, int cardID, int assetID, int value)
    {
        if (CardPosition2(playerID, cardID, out _) is { } anchor)
            ShowModifier(anchor, assetID, value, Effects.damageCap, value.ToString());
    }

    /// <summary>Shows that a card changes the attack or heal that is under way.</summary>
    /// <param name="format">How the mark shows <paramref name="value"/>.</param>
    public void AddModifier(int playerID, int cardID, int assetID, int value, Template hitMark, string format = SignedFormat)
    {
        if (CardPosition2(playerID, cardID, out var isBuff) is not { } anchor)
            return;

        var mark = ShowModifier(anchor, assetID, value, hitMark, value.ToString(format));
        if (CurrentHitMark() is { IsHeal: true })
            mark?.Get<HitMarkController>()?.SetKind(isHeal: true); // a sword would announce damage
        if (attackVFXStack.TryPeek(out var attack) && attack.vfx != null)
        {
            var up = attack.isBuff ? Effects.modifyUpBuff : Effects.modifyUp;
            var down = attack.isBuff ? Effects.modifyDownBuff : Effects.modifyDown;
            Instantiate(attack.vfx.Rect, EffectFor(value < 0 ? down : up, attack.assetID, value));
        }
        ActivateIfBuff(playerID, cardID, isBuff);
    }

    public override void UpdateDamage(int playerID, int cardID, int value) => CurrentHitMark()?.Modify(value);

    public override void SetDamage(int playerID, int cardID, int value) => CurrentHitMark()?.Set(value);

    public override IEnumerator<Wait?> AttackOrHeal(int playerID, int attackerID, int cardID, int assetID, int value)
    {
        if (attackVFXStack.TryPeek(out var attack))
            attack.End();
        if (CardPosition(attackerID, cardID, out var isBuff) is not { } source || HeroPosition(playerID) is not { } destination)
            yield break;

        Template? template;
        if (value < 0)
        {
            PlayDamageStartVFX(source, isBuff, assetID, value);
            template = EffectFor(isBuff ? Effects.damageProjectileBuff : Effects.damageProjectile, assetID, value);
        }
        else
        {
            PlayHealStartVFX(source, isBuff, assetID, value);
            template = Effects.healProjectile[value]?[HeroOrder(playerID)];
        }

        var isHeroOnItself = attackerID == playerID && cardID == 0 && !IsPlayedCard(attackerID, 0);
        if (isHeroOnItself)
            yield break;

        Effects.fireSFX.Instantiate(Object);
        if (Instantiate(source, template) is { } projectile)
            yield return Run(FlyProjectile(projectile, source.Center, destination.Center));
    }

    public override void UpdateHealth(int playerID, int attackerID, int cardID, int assetID, int value)
    {
        var isDamage = value < 0;
        if (HeroPosition(playerID) is { } hero)
        {
            AddHitMark(ToHitMarkCanvasPosition(hero), value, isDamage ? Settings.damageColour : Settings.healColour);
            Instantiate(hero, isDamage ? EffectFor(Effects.damageImpact, assetID, value) : Effects.healImpact[value]?[HeroOrder(playerID)]);
            (isDamage ? Effects.damageSFX : Effects.healSFX).Instantiate(Object);
            if (isDamage)
                hero.Object.Get<UIHeroCard>()?.Flinch();
        }

        if (-value > Settings.hapticsDamageThreshold)
            Vibrator.Short();
        if (-value > Settings.minDamageShakeThreshold)
        {
            var intensity = ((float)-value).RemapValueInRange(Settings.minDamageShakeThreshold, Settings.maxDamageShakeThreshold);
            UIManager.DoCameraShake(intensity, Settings.cameraShakeDuration);
        }
    }

    public override void EndAttack()
    {
        if (attackVFXStack.TryPop(out var attack))
            attack.End();
        ResetAllBuffActiveState();
    }

    public override void DoDeath(int playerID)
    {
        if (HeroPosition(playerID) is not { } hero)
            return;

        Instantiate(hero, Effects.deathVFX[HeroOrder(playerID)]);
        Effects.damageSFX.Instantiate(Object);
        hero.Object.Get<UIHeroCard>()?.IsDefeated = true;
    }

    public void PlayDamageStartVFX(RectPlacement anchor, bool isBuff, int assetID, int value) =>
        Instantiate(anchor, EffectFor(isBuff ? Effects.damageStartBuff : Effects.damageStart, assetID, value));

    public void PlayHealStartVFX(RectPlacement anchor, bool isBuff, int assetID, int value) =>
        Instantiate(anchor, (isBuff ? Effects.healStartBuff : Effects.healStart)[value]?[CardOrder(assetID)]);

    public void PlayBuffVFX(int playerID, int cardID, Template? template) => Instantiate(BuffPosition(playerID, cardID), template);

    public void PlayDiscardVFX(int playerID, Template? template) => Instantiate(DiscardPosition(playerID), template);

    /// <summary>Creates an effect at the centre of a rectangle. Returns null if either is missing.</summary>
    public SceneObject? Instantiate(RectPlacement? anchor, Template? template)
    {
        if (anchor is null || template is null || effectLayer == null)
            return null;

        // Place it before it is added, or a trail would start in the middle of the board.
        var effect = template.Build();
        effect.Placement.LocalPosition = effectLayer.Placement.PointToLocal(anchor.Center);
        return effectLayer.Add(effect);
    }

    /// <summary>The centre of a rectangle in the coordinates of the layer of floating numbers.</summary>
    public Vector3 ToHitMarkCanvasPosition(RectPlacement transform) =>
        hitMarkCanvas?.Placement.PointToLocal(transform.Center) ?? transform.Center;

    /// <summary>Shows the number of an attack or heal on its card.</summary>
    public SceneObject? CreateAttackOrHealHitMark(RectPlacement anchor, int value, bool isBuff)
    {
        var mark = AddHitMark(isBuff ? Effects.initialDamageBuff : Effects.initialDamage, ToHitMarkCanvasPosition(anchor));
        mark?.Get<HitMarkController>()?.Initialise(value, Color.White);
        return mark;
    }

    public SceneObject? AddHitMark(Template template, Vector3 position)
    {
        if (hitMarkCanvas == null)
            return null;

        var mark = template.Instantiate(hitMarkCanvas);
        mark.Rect.AnchoredPosition = new Vector2(position.X, position.Y);
        return mark;
    }

    public SceneObject? AddHitMark(Template template, Vector3 position, string message, Color colour)
    {
        var mark = AddHitMark(template, position);
        mark?.Get<HitMarkController>()?.Show(message, colour);
        return mark;
    }

    public SceneObject? AddHitMark(Template template, Vector3 position, int value, Color colour) =>
        AddHitMark(template, position, value.ToString(SignedFormat), colour);

    public SceneObject? AddHitMark(Vector3 position, int value, Color colour) => AddHitMark(Effects.hitMark, position, value, colour);

    /// <summary>Ends the effects of all attacks that are under way; they would otherwise charge for ever.</summary>
    protected void EndAllAttacks()
    {
        while (attackVFXStack.TryPop(out var attack))
            attack.End();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndAllAttacks();
    }

    /// <summary>The size of an effect follows the amount, whichever sign the event gives it.</summary>
    private static Template? EffectFor(ElementVFXConfig config, int assetID, int value) =>
        config.GetPrefab(assetID, CardElement(assetID), Math.Abs(value));

    private static IEnumerator<Wait?> FlyProjectile(SceneObject projectile, Vector3 from, Vector3 to)
    {
        try
        {
            var seconds = EventPlayer.Instance.TimeConfig.projectileTime;
            for (var t = 0f; t < 1 && projectile != null; t += World.Current.Clock.Step / seconds)
            {
                var arc = new Vector3(0, Effects.projectileYMod.At(t), 0);
                projectile.Placement.Position = Vector3.Lerp(from, to, Effects.projectileCurve.At(t)) + arc;
                yield return null;
            }
            if (projectile != null)
                projectile.Placement.Position = to;
        }
        finally
        {
            AttackVFXInfo.Stop(projectile);
        }
    }

    private void BeginCast(int playerID, int cardID, int assetID, int value, bool isHeal)
    {
        var anchor = CardPosition(playerID, cardID, out var isBuff);
        if (attackVFXStack.TryPeek(out var outer))
            outer.StopCast();
        var attack = new AttackVFXInfo(assetID, isBuff);
        attackVFXStack.Push(attack);
        if (anchor is null)
            return;

        attack.hitMark = CreateAttackOrHealHitMark(anchor, value, isBuff);
        attack.hitMark?.Get<HitMarkController>()?.SetKind(isHeal);
        var cast = isHeal
            ? (isBuff ? Effects.healCastBuff : Effects.healCast)[value]?[CardOrder(assetID)]
            : EffectFor(isBuff ? Effects.damageCastBuff : Effects.damageCast, assetID, value);
        attack.vfx = Instantiate(anchor, cast);
        Effects.chargeSFX.Instantiate(Object);
        ActivateIfBuff(playerID, cardID, isBuff);
    }

    private SceneObject? ShowModifier(RectPlacement anchor, int assetID, int value, Template hitMark, string text)
    {
        var mark = AddHitMark(hitMark, ToHitMarkCanvasPosition(anchor), text, Settings.damageModifyColour);
        Instantiate(anchor, EffectFor(Effects.modifierBuff, assetID, value));
        (value < 0 ? Effects.modifyDownSFX : Effects.modifyUpSFX).Instantiate(Object);
        return mark;
    }

    private void ActivateIfBuff(int playerID, int cardID, bool isBuff)
    {
        if (isBuff && !IsBuffInLimbo(playerID, cardID))
            ActivateBuff(playerID, cardID, active: true);
    }

    private HitMarkController? CurrentHitMark() =>
        attackVFXStack.TryPeek(out var attack) && attack.hitMark != null ? attack.hitMark.Get<HitMarkController>() : null;
}
