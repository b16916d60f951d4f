namespace Tarvel.Infrastructure;

/// <summary>The environment variables as one world sees them. Tests replace <see cref="Read"/>.</summary>
public sealed class ProcessEnvironment
{
    public static ProcessEnvironment Instance => World.Current.Get<ProcessEnvironment>();

    /// <summary>Returns a variable's value, or null if it is not set.</summary>
    public Func<string, string?> Read { get; set; } = Environment.GetEnvironmentVariable;

    public bool IsContainerised => Read("VOZ_CONTAINERISED") == "true";

    /// <summary>Returns null if the variable is not set or is not a 32-bit integer.</summary>
    public int? ReadInt(string name) => int.TryParse(Read(name), out var value) ? value : null;
}
