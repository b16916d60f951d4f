/// <summary>Lets an effect outlive its parent and its scene for <see cref="DestroyDelay"/> seconds.</summary>
public sealed class VFX_DeathPortrait_FadeToWhite : Component
{
    public float DestroyDelay = 2;

    protected override void OnCreated()
    {
        Object.SetParent(null, keepWorldPlacement: true);
        Object.SurvivesSceneChange = true;
        Run(DestroyLater());
    }

    private IEnumerator<Wait?> DestroyLater()
    {
        yield return Wait.Seconds(DestroyDelay);
        Object.Destroy();
    }
}
