/// <summary>What is on show for one attack or heal that is under way.</summary>
/// <param name="assetID">The definition of the acting card.</param>
public sealed record AttackVFXInfo(int assetID, bool isBuff)
{
    /// <summary>The number on the acting card, or null.</summary>
    public SceneObject? hitMark { get; set; }

    /// <summary>The charging effect on the acting card, or null.</summary>
    public SceneObject? vfx { get; set; }

    /// <summary>Ends an effect: particles stop emitting and fade out by themselves, anything else is destroyed.</summary>
    public static void Stop(SceneObject? effect)
    {
        if (effect == null)
            return;

        if (effect.Get<Particles>() is { } particles)
            particles.StopEmitting();
        else
            effect.Destroy();
    }

    public void StopCast()
    {
        Stop(vfx);
        vfx = null;
    }

    /// <summary>Stops the charging effect and removes the number.</summary>
    public void End()
    {
        StopCast();
        if (hitMark != null)
            hitMark.Destroy();
        hitMark = null;
    }
}
