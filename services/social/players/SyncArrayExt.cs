namespace Tarvel.Infrastructure;

internal static class SyncArrayExt
{
    /// <summary>Subscribes to every insertion and removal, for as long as the array lives.</summary>
    public static void WhenInsertedOrRemoved<T>(this SyncArray<T> array, Action handler)
    {
        array.OnElementInserted += (_, _) => handler();
        array.OnElementRemoved += (_, _) => handler();
    }
}
