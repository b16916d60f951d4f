/// <summary>Plays a sound when it is created, and then destroys itself. It is for effects that are declared as templates.</summary>
public sealed class SoundObject : Component
{
    public required string Sound { get; init; }

    public static Template Template(string sound) => new(sound, () => new SceneObject { Components = [new SoundObject { Sound = sound }] });

    protected override void OnStarted()
    {
        AudioManager.Instance.PlaySound2D(Sound, 1);
        Object.Destroy();
    }
}
