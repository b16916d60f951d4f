/// <summary>Gives a float of the object's own material a random value each time it is enabled.</summary>
public sealed class VFX_Material_SetFloat_Random : Component
{
    public string m_FloatName = "";
    public float m_Min;
    public float m_Max = 1;

    protected override void OnEnabled()
    {
        if (m_FloatName.Length > 0)
            Object.Get<Drawable>()?.OwnMaterial.Set(m_FloatName, float.Lerp(m_Min, m_Max, World.Random.NextSingle()));
    }
}
