using System.Numerics;
using static Emitters;

/// <summary>The effects of the board that belong to no element.</summary>
public static class BoardEffects
{
    private static readonly Color Gold = Color32.Parse("#FFD070");

    /// <summary>A buff lands in its lane, or a deck is shuffled.</summary>
    public static Template Arrival { get; } =
        new(
            "Arrival",
            static () =>
                Effect(
                    Flash("dot", Gold with { A = 0.5f }, 200, 320, 0.3f),
                    Flash("ring", Gold, 140, 300, 0.4f),
                    Scatter("spark", Gold, count: 18, size: (16, 36), speed: (180, 420))
                )
        );

    /// <summary>The burning end of the turn timer. The timer tints it.</summary>
    public static Template Fuse { get; } =
        new(
            "Fuse",
            static () =>
            {
                var flame = Stream("dot", Color.White, perSecond: 30, size: (44, 64), seconds: 0.15f);
                flame.Sprite = BoardParts.Sprites["fuse-spark"];
                var sparks = Trail("dot", Color.White, perSecond: 45, size: (10, 18), seconds: (0.25f, 0.6f));
                sparks.Sprite = flame.Sprite;
                sparks.Speed = (50, 190);
                sparks.Gravity = new Vector3(0, -380, 0);
                sparks.StretchSeconds = 0.04f;
                return Effect(flame, sparks);
            }
        );

    /// <summary>The time is up.</summary>
    public static Template FuseBurst { get; } =
        new(
            "Fuse burst",
            static () =>
                Effect(
                    Flash("burst", Color.White, 80, 240, 0.3f),
                    Flash("shockwave", Color.White, 40, 260, 0.45f),
                    Scatter("spark", Color.White, count: 30, size: (14, 30), speed: (150, 600))
                )
        );
}
