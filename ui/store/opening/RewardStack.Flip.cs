using System.Numerics;
using static Engine.UI.Tracks;

/// <content>The four flip animations. A Rare or Mythic reward swells and trembles before it turns, and is held up afterwards.</content>
public sealed partial class RewardStack
{
    private const float FlipSeconds = 0.3f;
    private const float SettleSeconds = 0.4f;

    /// <summary>How far the card is carried in the direction of the swipe.</summary>
    private const float FlipDrift = 22;

    /// <summary>The name of the flip that is playing or played last. Null while face down.</summary>
    public string? FlipName => animator.Current?.Name;

    private Fanfare RarityFanfare =>
        rewardRarity switch
        {
            CardAsset.Rarity.Mythic => new(WindUpSeconds: 0.75f, HoldSeconds: 0.9f, Scale: 1.47f, Drop: 32, Shake: 6),
            CardAsset.Rarity.Rare => new(WindUpSeconds: 0.3f, HoldSeconds: 0.5f, Scale: 1.2f, Drop: 0, Shake: 2),
            _ => new(WindUpSeconds: 0, HoldSeconds: 0, Scale: 1.08f, Drop: 0, Shake: 0),
        };

    private static string FlipClipName(bool reverse, bool flipUp) =>
        (reverse, flipUp) switch
        {
            (true, true) => "RewardStackFlipDown",
            (true, false) => "RewardStackFlipReverse",
            (false, true) => "RewardStackFlipUp",
            (false, false) => "RewardStackFlip",
        };

    private IEnumerable<Clip> CreateFlipClips(SceneObject swelling, SceneObject turning, Graphic flash)
    {
        bool[] both = [false, true];
        return both.SelectMany(_ => both, (reverse, flipUp) => CreateFlipClip(reverse, flipUp, swelling, turning, flash));
    }

    private Clip CreateFlipClip(bool reverse, bool flipUp, SceneObject swelling, SceneObject turning, Graphic flash)
    {
        var fanfare = RarityFanfare;
        var start = fanfare.WindUpSeconds;
        var onEdge = start + FlipSeconds / 2;
        var turned = start + FlipSeconds;
        var release = turned + fanfare.HoldSeconds;
        var end = release + SettleSeconds;

        var direction = (flipUp ? Vector2.UnitY : -Vector2.UnitX) * (reverse ? -1 : 1);
        var edgeScale = flipUp ? new Vector3(1.08f, 0.01f, 1) : new Vector3(0.01f, 1.08f, 1);
        var drop = new Vector2(0, -fanfare.Drop);
        var isRare = rewardRarity >= CardAsset.Rarity.Rare;
        List<Track> tracks =
        [
            Scale(turning.Placement, (start, Vector3.One), (onEdge, edgeScale, Ease.In), (turned, Vector3.One, Ease.Out)),
            Spin(turning.Placement, (start, 0f), (onEdge, reverse ? -5f : 5f), (turned, 0f)),
            Tracks.Move(turning.Rect, [.. Tremble(fanfare), (onEdge, direction * FlipDrift), (turned, Vector2.Zero)]),
            Tracks.Move(swelling.Rect, (0, Vector2.Zero), (turned, drop), (release, drop), (end, Vector2.Zero)),
            Scale(
                swelling.Placement,
                (0, 1f),
                (onEdge, float.Lerp(1, fanfare.Scale, 0.5f)),
                (turned, fanfare.Scale, Ease.OutBack),
                (release, fanfare.Scale),
                (end, 1f)
            ),
            Fade(flash, (start, 0f), (onEdge, isRare ? 0.7f : 0.25f, Ease.In), (turned + 0.2f, 0f)),
        ];
        if (isRare)
            tracks.Add(
                Drive(() => Emphasis, value => Emphasis = value, (0, 0f), (onEdge, 0.5f), (turned, 1f, Ease.Out), (release, 1f), (end, 0f))
            );
        return new(FlipClipName(reverse, flipUp))
        {
            Tracks = [.. tracks],
            Events = [(onEdge, RevealRewardVFX), (turned, RevealRewardComplete)],
        };
    }

    /// <summary>A shake that grows during the wind-up.</summary>
    private static IEnumerable<Keyframe<Vector2>> Tremble(Fanfare fanfare)
    {
        const float stepSeconds = 0.035f;
        for (var step = 0; step * stepSeconds < fanfare.WindUpSeconds; step++)
        {
            var reach = fanfare.Shake * step * stepSeconds / fanfare.WindUpSeconds;
            yield return (step * stepSeconds, new Vector2(MathF.Cos(step * 2.6f), MathF.Sin(step * 1.9f)) * reach);
        }
        yield return (fanfare.WindUpSeconds, Vector2.Zero);
    }

    /// <summary>
    /// The timing and strength of a reveal. <paramref name="Drop"/> lowers the enlarged card, so that its label stays
    /// in view.
    /// </summary>
    private readonly record struct Fanfare(float WindUpSeconds, float HoldSeconds, float Scale, float Drop, float Shake);
}
