namespace Tarvel.Vision;

/// <summary>How the engine calls back into the program. Null clears a callback.</summary>
public interface IEngineCallbacks
{
    /// <param name="print">May be called on any thread.</param>
    void setEnginePrintCallback(Action<string>? print);

    /// <param name="callbacks">Called on the main thread only.</param>
    void setEngineReflectionCallbacks(IReflectionCallbacks? callbacks);
}
