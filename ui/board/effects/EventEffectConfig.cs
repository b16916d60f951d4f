using CardData;

/// <summary>
/// The effects, sounds and curves of a match's events. <see cref="EventConfig"/> holds their times, colours and thresholds.
/// </summary>
public sealed class EventEffectConfig
{
    /// <summary>The size of an effect on a lane card or a hero, relative to one on the card in play.</summary>
    private const float OnBuff = 0.62f;

    /// <summary>The size of an effect, by the smallest amount that gets it.</summary>
    private static readonly (int From, float Size)[] Strengths = [(0, 0.85f), (4, 1.05f), (8, 1.35f)];

    public static EventEffectConfig Instance => World.Current.Get<EventEffectConfig>();

    public Template initialDamage { get; } = HitMarks.Charge(size: 96, rise: CombatEffects.ArtOffset);

    public Template initialDamageBuff { get; } = HitMarks.Charge(size: 68, rise: 0);

    public Template hitMark { get; } = HitMarks.Floating(size: 74, icon: null);

    public Template damageIncrease { get; } = HitMarks.Floating(size: 42, "type-attack");

    public Template damageDecrease { get; } = HitMarks.Floating(size: 42, "type-defend");

    public Template damageCap { get; } = HitMarks.Floating(size: 42, "lock");

    public ElementVFXConfig damageCast { get; } = ByCard(CombatEffects.CastOnCard);

    public ElementVFXConfig damageCastBuff { get; } = ByCard(CombatEffects.Cast, OnBuff);

    public ElementVFXConfig damageStart { get; } = ByCard(CombatEffects.Launch);

    public ElementVFXConfig damageStartBuff { get; } = ByCard(CombatEffects.Launch, OnBuff);

    public ElementVFXConfig damageProjectile { get; } = ByCard(CombatEffects.Projectile);

    public ElementVFXConfig damageProjectileBuff { get; } = ByCard(CombatEffects.Projectile, 0.85f);

    public ElementVFXConfig damageImpact { get; } = ByCard(CombatEffects.Impact);

    public ElementVFXConfig modifyUp { get; } = ByCard(CombatEffects.Strengthen);

    public ElementVFXConfig modifyUpBuff { get; } = ByCard(CombatEffects.Strengthen, OnBuff);

    public ElementVFXConfig modifyDown { get; } = ByCard(CombatEffects.Weaken);

    public ElementVFXConfig modifyDownBuff { get; } = ByCard(CombatEffects.Weaken, OnBuff);

    public ElementVFXConfig modifierBuff { get; } = ByCard(CombatEffects.Launch, OnBuff);

    public OrderPrefabGroup healCast { get; } = ByOrder(EffectStyle.Heal, CombatEffects.CastOnCard);

    public OrderPrefabGroup healCastBuff { get; } = ByOrder(EffectStyle.Heal, CombatEffects.Cast, OnBuff);

    public OrderPrefabGroup healStart { get; } = ByOrder(EffectStyle.Heal, CombatEffects.Launch);

    public OrderPrefabGroup healStartBuff { get; } = ByOrder(EffectStyle.Heal, CombatEffects.Launch, OnBuff);

    public OrderPrefabGroup healProjectile { get; } = ByOrder(EffectStyle.Heal, CombatEffects.Projectile, 0.8f);

    public OrderPrefabGroup healImpact { get; } = ByOrder(EffectStyle.Heal, CombatEffects.Healing);

    public OrderPrefabs deathVFX { get; } = new(static order => TemplateOf(CombatEffects.Death, EffectStyle.Combo(order), size: 1));

    public Template buffAddVFX => BoardEffects.Arrival;

    /// <summary>The distance travelled over time, both from 0 to 1. A strike accelerates.</summary>
    public Curve projectileCurve { get; } = new(new CurveKey(0, 0, SlopeOut: 0.35f), new CurveKey(1, 1, SlopeIn: 1.9f));

    /// <summary>World units above the straight line.</summary>
    public Curve projectileYMod { get; } = new(new CurveKey(0, 0, SlopeOut: 2.6f), new CurveKey(1, 0, SlopeIn: -3.4f));

    public Template chargeSFX { get; } = SoundObject.Template("Charge");

    public Template modifyUpSFX { get; } = SoundObject.Template("ModifyUp");

    public Template modifyDownSFX { get; } = SoundObject.Template("ModifyDown");

    public Template fireSFX { get; } = SoundObject.Template("Fire");

    public Template damageSFX { get; } = SoundObject.Template("Damage");

    public Template healSFX { get; } = SoundObject.Template("Heal");

    private static ElementVFXConfig ByCard(Func<EffectStyle, SceneObject> build, float scale = 1)
    {
        var entries = Strengths.Select(strength => new ElementPrefabGroup.Entry(
            strength.From,
            new ElementPrefabs(element => TemplateOf(build, EffectStyle.Attack(element), strength.Size * scale))
        ));
        return new ElementVFXConfig { combo = ByOrder(EffectStyle.Combo, build, scale), normal = new ElementPrefabGroup([.. entries]) };
    }

    private static OrderPrefabGroup ByOrder(Func<Order, EffectStyle> styleOf, Func<EffectStyle, SceneObject> build, float scale = 1)
    {
        var entries = Strengths.Select(strength => new OrderPrefabGroup.Entry(
            strength.From,
            new OrderPrefabs(order => TemplateOf(build, styleOf(order), strength.Size * scale))
        ));
        return new OrderPrefabGroup([.. entries]);
    }

    private static Template TemplateOf(Func<EffectStyle, SceneObject> build, EffectStyle style, float size) =>
        new(
            $"{build.Method.Name} {style.Head}",
            () =>
            {
                var effect = build(style);
                effect.Placement.LocalScale = new(size);
                return effect;
            }
        );
}
