/// <summary>A new, empty folder that is deleted with its contents when this is disposed.</summary>
public sealed class TempFolder : IDisposable
{
    public string FullName { get; } = Directory.CreateTempSubdirectory("duskmire-").FullName;

    public void Dispose() => Directory.Delete(FullName, recursive: true);
}
