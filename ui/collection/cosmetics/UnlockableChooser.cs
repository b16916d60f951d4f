/// <summary>How a cosmetics screen reads and writes a choice that belongs to its caller. Null stands for no choice.</summary>
/// <param name="setChosen">Gets the new choice, and a callback to run once the change is made.</param>
public sealed class UnlockableChooser<T>(Func<T?> getChosen, Action<T?, Action> setChosen)
    where T : RarityUnlockAsset
{
    public T? GetChosen() => getChosen();

    public void SetChosen(T? value, Action onChanged) => setChosen(value, onChanged);
}
