using System.Numerics;

/// <summary>The particle effects of the information popups.</summary>
internal static class RewardEffects
{
    public static Template Burst(Color color) => Create("Burst", () => ParticlePresets.Burst(color, count: 80, radius: 320));

    public static Template Sparkle(Color color, Vector2 area) => Create("Sparkle", () => ParticlePresets.Sparkle(color, area));

    /// <summary>Destroys what a spawner has made, which would otherwise play again with the next popup.</summary>
    public static void Clear(VFX_PrefabSpawner spawner)
    {
        foreach (var instance in spawner.GetAllInstances().Where(static instance => instance != null))
            instance.Destroy();
        spawner.DropAllInstances();
    }

    private static Template Create(string name, Func<Particles> createParticles) =>
        new(name, () => new SceneObject(name) { Rect = Rects.Center(0, 0), Components = [createParticles()] });
}
