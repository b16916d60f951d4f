using Tarvel.Vision;

namespace Tarvel;

/// <summary>Writes the vision engine's diagnostic texts to the log.</summary>
public sealed class PrintfToEngine : ScriptReloadHooks<PrintfToEngine>
{
    public void PrintCallback(string msg) => World.Log.Write(LogType.Log, msg);

    protected override void OnScriptsLoaded() => World.Get<VisionLibrary>().Callbacks.setEnginePrintCallback(PrintCallback);

    protected override void OnScriptsUnloaded() => World.Get<VisionLibrary>().Callbacks.setEnginePrintCallback(null);
}
