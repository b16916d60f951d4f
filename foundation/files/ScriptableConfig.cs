/// <summary>
/// A singleton table from the content folder: <c>class Emotes : ScriptableConfig&lt;Emotes, Emote&gt;</c> is read from Emotes.json.
/// </summary>
public abstract class ScriptableConfig<T, U> : Asset
    where T : ScriptableConfig<T, U>
{
    public U[] data = [];

    /// <summary>Null while there is no such file; it is looked for again each time.</summary>
    public static T Instance => World.Current.Resources.Get<T>()!;

    public int Count => data.Length;

    public U this[int index] => data[index];
}
