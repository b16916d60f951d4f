using System.Numerics;

/// <summary>One effect that a <see cref="VFX_PrefabSpawner"/> spawns.</summary>
public sealed class PrefabSpawnerAttributeList
{
    /// <summary>Seconds between the trigger and the spawn. Exactly 0 spawns at once.</summary>
    public float m_Delay;

    /// <summary>From the spawner's position, in world units.</summary>
    public Vector3 m_Offset;

    /// <summary>The local rotation of the instance, in Euler degrees.</summary>
    public Vector3 m_OffsetRotation;

    public Vector3 m_Scale = Vector3.One;

    /// <summary>Spawns under <see cref="VFX_PrefabSpawner.Container"/>, so that the instance outlives the spawner.</summary>
    public bool m_Detached;

    public Template? m_Prefab;
}
