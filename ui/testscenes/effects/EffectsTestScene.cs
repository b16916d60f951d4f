using System.Numerics;
using static BoardParts;
using static Engine.UI.Rects;
using static MockParticles;
using static VFX_Test_Projectile;

/// <summary>A mock card that attacks a mock hero in a timed sequence, with a button for each of their triggers.</summary>
public static class EffectsTestScene
{
    private const float MockSize = 200;
    private const int CornerCount = 4;
    private const float SpinSeconds = 0.35f;
    private const float ScaleSeconds = 0.2f;
    private const float RaisedScale = 1.2f;

    /// <summary>What the buttons pass. It is a valid colour index, target index, number and duration.</summary>
    private const int ButtonParameter = 1;

    public static SceneObject Build()
    {
        var hero = BuildHero(Around(980, 290, MockSize, MockSize));
        var handCard = UICardSimple.Build(
            Around(120, 290, 130, 130 * CardAspect),
            new UICardSimple { Asset = FindCard(static it => it.IsAttack) }
        );
        var card = BuildCard(Around(420, 290, MockSize, MockSize));
        card.ProjectileTargets = [handCard, hero.Object];

        var sequence = new VFX_Test_Sequence { SequenceStartDelay = 0.5f, list = AttackSteps(card.Object, hero.Object) };
        var launcher = CreateLauncher(card.Object, handCard, hero.Object);
        var screen = ScreenFrame.Create(
            "Mocks",
            handCard,
            card.Object,
            hero.Object,
            TestScenes.ButtonGrid("Buttons", At(0.5f, 0, 1240, 0, y: 20), columns: 7, ListButtons(card, hero, sequence, launcher))
        );
        screen.Add(sequence);
        screen.Add(launcher);
        return UIRoot.Canvas(TestScenes.Effects, UILayers.Screen, screen);
    }

    private static CardAsset FindCard(Func<CardAsset, bool> isOfKind) => CardsAsset.Instance.AllCards.First(isOfKind);

    /// <summary>It ends as it began, so that it can be replayed.</summary>
    private static List<CardsAttributeList> AttackSteps(SceneObject card, SceneObject hero) =>
        [
            new(hero, "SetHealthText", 0, 30),
            new(hero, "ToggleTurnText", 0),
            new(hero, "ShieldToggle", 0),
            new(hero, "SetShieldText", 0, 2),
            new(hero, "ShieldOrbAnim", 0),
            new(card, "ShowGlow", 0),
            new(card, "ScaleUp", 0),
            new(card, "SpinCCW", 0.3f),
            new(card, "CornerActivation", 0.8f),
            new(card, "CornerBuffedToggle", 0.8f),
            new(card, "SetCornerText", 0.8f, 5),
            new(card, "SetCornerTextColor", 0.8f, 1),
            new(card, "CornerBuffAnim", 0.8f),
            new(card, "AttackEngage", 1.2f, 1),
            new(card, "SetCenterText", 1.2f, 5),
            new(card, "AnimateCenterText", 1.2f),
            new(card, "AttackPerform", 2),
            new(card, "LaunchProjectile", 2, 1),
            new(card, "HideCenterText", 2),
            new(hero, "DamageFeedback", 3, -3),
            new(hero, "SetShieldText", 3, 0),
            new(hero, "SetHealthText", 3, 27),
            new(hero, "HealthOrbAnim", 3),
            new(card, "CornerBuffedToggle", 3.5f),
            new(card, "HideGlow", 3.5f),
            new(card, "ScaleDown", 3.5f),
            new(hero, "ShieldToggle", 4),
            new(hero, "ToggleTurnText", 4),
        ];

    private static List<(string, Action)> ListButtons(
        VFX_Test_Card card,
        VFX_Test_Hero hero,
        VFX_Test_Sequence sequence,
        VFX_Test_Projectile launcher
    )
    {
        List<(string, Action)> buttons = [];
        foreach (var (trigger, operation) in card.Triggers.Concat(hero.Triggers))
            buttons.Add((trigger, () => operation(ButtonParameter)));
        buttons.Add(("Other glow", () => card.MyGlowIndex = 1 - card.MyGlowIndex));
        buttons.Add(("Next tint", () => card.ParticleTintIndex = (card.ParticleTintIndex + 1) % card.ParticleTint.Length));
        foreach (var start in Enum.GetValues<StartType>())
        {
            foreach (var size in Enum.GetValues<ImpactSize>())
                buttons.Add(($"{size} shot from {start}", () => Shoot(start, size)));
        }
        buttons.Add(("Replay sequence", Replay));
        return buttons;

        void Shoot(StartType start, ImpactSize size)
        {
            launcher.startType = start;
            launcher.impactSize = size;
            launcher.debugSpawn = true;
        }

        void Replay()
        {
            sequence.IsEnabled = false;
            sequence.IsEnabled = true;
        }
    }

    private static VFX_Test_Projectile CreateLauncher(SceneObject buff, SceneObject handCard, SceneObject target) =>
        new()
        {
            startMarkerBuff = buff,
            startMarkerCard = handCard,
            endMarker = target,
            ParticleProjectile = TemplateOf("Projectile", static () => ParticlePresets.Trail(Frost)),
            ParticleStartBuff = TemplateOf("Buff start", static () => ParticlePresets.Burst(Frost, count: 20, radius: 70)),
            ParticleStartCard = TemplateOf("Card start", static () => ParticlePresets.Burst(Color.White, count: 20, radius: 70)),
            ParticleImpact =
            [
                TemplateOf("Small impact", static () => ParticlePresets.Burst(Frost, count: 20, radius: 80)),
                TemplateOf("Medium impact", static () => ParticlePresets.Burst(Frost, count: 50, radius: 150)),
                TemplateOf("Large impact", static () => ParticlePresets.Burst(Frost, count: 120, radius: 260)),
            ],
        };

    private static VFX_Test_Card BuildCard(RectPlacement rect)
    {
        // Clockwise from the top left, which is the order in which spins bring them there.
        Vector2[] cornerSides = [new(-1, 1), new(1, 1), new(1, -1), new(-1, -1)];
        Label[] numbers = [.. Enumerable.Range(1, CornerCount).Select(static value => Headline($"{value}", size: 36))];
        SceneObject[] corners = [.. numbers.Zip(cornerSides, static (number, side) => Orb("button-round", number, side))];
        var redGlow = Halo(Decoration("outline-card", new Color(1, 0.25f, 0.15f)));
        var greenGlow = Halo(Decoration("outline-card", new Color(0.3f, 1, 0.35f)));
        var spinner = new SceneObject("Spin")
        {
            Rect = Fill(),
            Children = [redGlow, greenGlow, Portrait(FindCard(static it => it.IsBuff)), .. corners],
        };
        var centreNumber = Headline("", size: 96);
        var centre = Place("Centre number", Fill(), centreNumber);
        var body = new SceneObject("Scale") { Rect = Fill(), Children = [spinner, centre] };
        var root = new SceneObject("Mock card") { Rect = rect, Children = [body] };

        return root.Add(
            new VFX_Test_Card
            {
                SpinAnimator = spinner.Add(CreateSpinAnimator(spinner, corners)),
                ScaleAnimator = body.Add(CreateScaleAnimator(body)),
                GlowRed = [redGlow],
                GlowGreen = [greenGlow],
                CornerText = numbers,
                CornerTransform = corners,
                CornerTextColor = [Palette.Number, new Color(0.45f, 1, 0.45f), Palette.Warning],
                CenterNumberText = centreNumber,
                CenterNumberScale = centre,
                CenterNumberTextColor = [Palette.Number, Palette.Gold, Palette.Warning],
                ProjectilePrefab = CardProjectile,
                ParticleTint = [Fire, Frost, Poison],
                CornerActivation = AddEffect("Corner activation", ParticlePresets.Burst(Color.White, count: 24, radius: 70)),
                CornerBuffed = AddEffect("Corner buffed", Drift("fx-plus", Color.White, areaSize: 60, speed: 70)),
                CornerDebuffed = AddEffect("Corner debuffed", Drift("fx-drop", Poison, areaSize: 60, speed: -70)),
                CardAttackEngage = AddEffect("Attack engage", Drift("fx-flame-1", Color.White, MockSize, speed: 110)),
                CardAttackPerform = AddEffect("Attack perform", ParticlePresets.Burst(Color.White, count: 90, radius: 260)),
                CardDebuffed = AddEffect("Card debuffed", Drift("fx-skull", Poison, MockSize, speed: -40)),
            }
        );

        Particles AddEffect(string name, Particles particles)
        {
            root.Add(OnObject(name, particles).Hidden());
            return particles;
        }
    }

    /// <summary>One clip for each quarter turn. The corners turn the other way, so that their numbers stay upright.</summary>
    private static Animator CreateSpinAnimator(SceneObject spinner, SceneObject[] corners)
    {
        List<Clip> clips = [new("Rest")];
        List<Transition> transitions = [new("Turn 0") { From = "Rest", Trigger = "SpinCCW" }];
        for (var turn = 0; turn < CornerCount; turn++)
        {
            var from = turn * 90f;
            var to = from + 90;
            var upright = corners.Select(corner => Tracks.Spin(corner.Placement, (0, -from), (SpinSeconds, -to, Ease.Out)));
            clips.Add(
                new($"Turn {turn}") { Tracks = [Tracks.Spin(spinner.Placement, (0, from), (SpinSeconds, to, Ease.Out)), .. upright] }
            );
            transitions.Add(new($"Turn {(turn + 1) % CornerCount}") { From = $"Turn {turn}", Trigger = "SpinCCW" });
        }
        return new Animator
        {
            Clips = clips,
            Transitions = transitions,
            StartsWith = "Rest",
        };
    }

    private static Animator CreateScaleAnimator(SceneObject body)
    {
        return new Animator
        {
            Clips = [Scale("Up", 1, RaisedScale), Scale("Down", RaisedScale, 1)],

            // A trigger for the current size restarts its clip. Left unused, it would undo the next change.
            Transitions =
            [
                new("Up") { Trigger = "ScaleUp" },
                new("Up") { From = "Up", Trigger = "ScaleUp" },
                new("Down") { Trigger = "ScaleDown" },
                new("Down") { From = "Down", Trigger = "ScaleDown" },
            ],
        };

        Clip Scale(string name, float from, float to) =>
            new(name) { Tracks = [Tracks.Scale(body.Placement, (0, from), (ScaleSeconds, to, Ease.Out))] };
    }

    private static VFX_Test_Hero BuildHero(RectPlacement rect)
    {
        var asset = FindCard(static it => it.IsHero);
        var health = Headline("30", size: 32);
        var shield = Headline("0", size: 32);
        var damage = Headline("", size: 96);
        var turnText = new Label();
        var healthOrb = Orb("heart", health, new Vector2(1, 1));
        healthOrb.Get<Image>()!.Color = UIHelpers.GetHealthColour(30);
        var shieldOrb = Orb("button-round", shield, new Vector2(-1, 1));
        var damageNumber = Place("Damage", Fill(), damage);
        var banner = Kit.Plate("panel", Center(360, 56, y: 180), Kit.Title(turnText, Fill(10), size: 24, Palette.Gold));
        var root = new SceneObject("Mock hero") { Rect = rect, Children = [Portrait(asset), healthOrb, shieldOrb, damageNumber, banner] };

        return root.Add(
            new VFX_Test_Hero
            {
                HeroName = asset.frontFacingName,
                HeroTurn = banner,
                HeroTurnText = turnText,
                DamageFeedback = damageNumber,
                DamageFeedbackText = damage,
                DamageFeedbackScale = damageNumber,
                HealthOrbText = health,
                HealthOrbScale = healthOrb,
                ShieldOrb = shieldOrb,
                ShieldOrbText = shield,
                ShieldOrbScale = shieldOrb,
            }
        );
    }

    private static SceneObject Portrait(CardAsset card)
    {
        var art = new CardArtImage
        {
            Shape = CardArtShape.Square,
            CardID = card.id,
            CornerRadius = 12,
        };
        var portrait = Place("Art", Fill(), art);
        portrait.Add(Picture("tile-frame", Fill(-4)));
        return portrait;
    }

    /// <summary>A number on a sprite, at a corner of a mock.</summary>
    /// <param name="side">-1 or 1 in each direction from the centre.</param>
    private static SceneObject Orb(string sprite, Label number, Vector2 side)
    {
        const float size = 68;
        var offset = side * (MockSize / 2 - 10);
        var orb = Picture(sprite, Center(size, size, offset.X, offset.Y));
        orb.Add(Place("Number", Fill(), number));
        return orb;
    }
}
