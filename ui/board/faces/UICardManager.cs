/// <summary>Will keep the drawn faces of cards. None is drawn yet.</summary>
public sealed class UICardManager : Framework.MonoSingleton<UICardManager>
{
    /// <summary>Asking is enough to have the cache stand ready.</summary>
    public static bool IsBusy() => Instance == null;
}
