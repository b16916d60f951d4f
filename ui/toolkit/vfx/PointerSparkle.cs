using System.Numerics;

/// <summary>The small stars that follow the held pointer on every screen.</summary>
public static class PointerSparkle
{
    private static readonly Template Stars = new("Stars", BuildStars);

    /// <summary>Declares the canvas of the effect. It takes no input.</summary>
    public static SceneObject Build()
    {
        var canvas = UIRoot.Canvas("Pointer sparkle", UILayers.Tooltip);
        canvas.SurvivesSceneChange = true;
        var spawner = new VFX_PrefabSpawner
        {
            m_SpawnOnEnable = false,
            PrefabList = [new PrefabSpawnerAttributeList { m_Prefab = Stars }],
            Container = canvas,
        };
        var follower = canvas.Add(new SceneObject("Pointer") { Rect = Rects.Center(0, 0), Components = [spawner] });
        canvas.Add(
            new UITouchVFX
            {
                m_sparkleroot = follower.Rect,
                m_canvas = canvas.Get<Canvas>()!,
                m_Spawner = spawner,
            }
        );
        return canvas;
    }

    private static SceneObject BuildStars()
    {
        var stars = ParticlePresets.Sparkle(new Color(1, 0.85f, 0.45f), areaSize: new Vector2(30), perSecond: 8);
        stars.IsInWorld = true;
        stars.Bursts = [new Burst(0, 3)];
        stars.Lifetime = (0.3f, 0.55f);
        stars.Speed = (10, 50);
        stars.Direction = (0, 360);
        stars.Size = (14, 26);
        return new SceneObject
        {
            Rect = Rects.Center(0, 0),
            Components = [stars, new VFX_TapTrail_Glider { m_DisableTime = 0.1f }, new VFX_AutoDestroyParticle()],
        };
    }
}
