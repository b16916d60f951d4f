using Newtonsoft.Json;

namespace Art;

/// <summary>Turns flat shapes into one solid object: inflated, textured, lit by the scene's lamp and coloured with a ramp.</summary>
public sealed record Body : Layer
{
    public IReadOnlyList<Shape> Shapes { get; init; } = [];

    /// <summary>A coverage mask to use instead of the shapes, or null.</summary>
    [JsonIgnore]
    public Plane? Coverage { get; init; }

    // ---- Form

    /// <summary>Gaps up to twice this width belong to the body and are carved into it.</summary>
    public float Close { get; init; } = 5;

    /// <summary>Enclosed gaps up to this area belong to the body too.</summary>
    public float Holes { get; init; } = 260;

    /// <summary>Whether closed gaps are left flat instead of being carved.</summary>
    public bool Solid { get; init; }

    /// <summary>How far the drawn parts are raised above the rest of the body.</summary>
    public float Relief { get; init; } = 0.8f;

    public float Depth { get; init; } = 20;

    /// <summary>How round the whole body is.</summary>
    public float Swell { get; init; } = 0.55f;

    public float Softness { get; init; } = 0.42f;

    public float Flatness { get; init; } = 0.8f;

    // ---- Skin

    public string Surface { get; init; } = "skin";

    public float SurfaceScale { get; init; } = 1;

    public float Bump { get; init; } = 1;

    /// <summary>The depth of the hair strokes.</summary>
    public float? Strokes { get; init; }

    public float StrokeLength { get; init; } = 5;

    public float? StrokeAngle { get; init; }

    public bool Metal { get; init; }

    // ---- Paint

    public Ramp Ramp { get; init; } = "stone";

    public Ramp? SecondRamp { get; init; }

    /// <summary>
    /// Fragments smaller than this fraction of the largest one use the second ramp: horns, teeth, rivets.
    /// </summary>
    public float SmallPieces { get; init; }

    /// <summary>The range of the body's height over which the second ramp fades in.</summary>
    public float[]? SecondFrom { get; init; }

    /// <summary>Whether surfaces that face downwards use the second ramp.</summary>
    public bool SecondBelow { get; init; }

    /// <summary>Colours that change along the body like mother-of-pearl.</summary>
    public Ramp[]? Pearl { get; init; }

    public IReadOnlyList<Spot> Spots { get; init; } = [];

    public IReadOnlyList<Eye> Eyes { get; init; } = [];

    public Colour Gap { get; init; } = "#3a2a34";

    /// <summary>
    /// The ramp that fills the gaps, which turns a line drawing into inlaid plates. Null shades them.
    /// </summary>
    public Ramp? Inlay { get; init; }

    public Colour? GapGlow { get; init; }

    public float GapPower { get; init; } = 1.5f;

    // ---- Light

    /// <summary>The direction of the key light. It defaults to the lamp's side.</summary>
    public float[]? Key { get; init; }

    public float Gain { get; init; } = 1;

    public float Side { get; init; } = 0.3f;

    public float Cavity { get; init; } = 0.55f;

    public float Mottle { get; init; } = 0.22f;

    public float Fall { get; init; } = 0.16f;

    public float Tones { get; init; } = 0.3f;

    public float Gloss { get; init; }

    public float Shine { get; init; } = 36;

    public float Rim { get; init; } = 1.3f;

    public float RimPower { get; init; } = 1.7f;

    public float RimReach { get; init; } = 190;

    public Colour? RimColour { get; init; }

    public Colour? Glow { get; init; }

    public float GlowPower { get; init; } = 0.5f;

    public float Shadow { get; init; }

    public float ShadowSize { get; init; } = 5;

    /// <summary>The strength of a faint glow that separates the body from the background.</summary>
    public float Aura { get; init; }

    public Colour? AuraColour { get; init; }

    // ---- Air

    public float Haze { get; init; }

    public Colour? HazeColour { get; init; }

    /// <summary>Mist over the body's base: its start height, end height and strength.</summary>
    public float[]? Mist { get; init; }

    /// <summary>The body fades out between these two heights.</summary>
    public float[]? Fade { get; init; }

    /// <summary>The opacity of the body's interior. Its edges stay opaque.</summary>
    public float? Ghost { get; init; }

    public float Opacity { get; init; } = 1;

    /// <summary>Whether the body is part of the cut-out that overlaps the card's frame.</summary>
    public bool Figure { get; init; }

    public override void Draw(Picture picture)
    {
        if (BodyForm.Build(this, picture) is { } form)
            new BodyPaint(this, picture, form).Lay();
    }

    public sealed record Spot
    {
        public int Of { get; init; }

        public float X { get; init; }

        public float Y { get; init; }

        public float R { get; init; }

        public Ramp Ramp { get; init; } = "bone";

        public float Soft { get; init; } = 0.35f;
    }

    /// <summary>A glowing dot at a position on one of the body's icons.</summary>
    public sealed record Eye
    {
        public int Of { get; init; }

        public float X { get; init; }

        public float Y { get; init; }

        public float R { get; init; } = 2;

        public Colour Colour { get; init; } = "#ffd040";

        public float Power { get; init; } = 1.2f;
    }
}
