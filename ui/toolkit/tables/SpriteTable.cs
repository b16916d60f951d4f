/// <summary>A table of sprites. Its file lists UI sprite names, and each is loaded when it is first shown.</summary>
public abstract class SpriteTable<T> : ScriptableConfig<T, string>
    where T : SpriteTable<T>
{
    public new Sprite this[int index] => Find(data[index]);

    protected static Sprite Find(string name) => World.Current.Get<UISprites>()[name];
}
