namespace Engine;

/// <summary>A thread-safe event that threads wait for with <see cref="Clock.WaitAny"/>. It stays set until it is reset.</summary>
public sealed class Signal
{
    private readonly Lock gate = new();
    private readonly List<Sleeper> sleepers = [];
    private bool isSet;

    public bool IsSet => Volatile.Read(ref isSet);

    public void Set()
    {
        lock (gate)
        {
            isSet = true;
            foreach (var sleeper in sleepers)
                sleeper.Wake(this);
        }
    }

    public void Reset() => Volatile.Write(ref isSet, false);

    internal void Add(Sleeper sleeper)
    {
        lock (gate)
        {
            sleepers.Add(sleeper);
            if (isSet)
                sleeper.Wake(this);
        }
    }

    internal void Remove(Sleeper sleeper)
    {
        lock (gate)
            sleepers.Remove(sleeper);
    }
}
