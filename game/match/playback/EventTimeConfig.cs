/// <summary>How long the events of a match take to show, in seconds.</summary>
public sealed class EventTimeConfig
{
    public float minShowCardTime { get; init; } = 2;

    /// <summary>For a very long text. Shorter ones get proportionally less, but at least <see cref="minShowCardTime"/>.</summary>
    public float maxShowCardTime { get; init; } = 3.5f;

    public float playCardDelay { get; init; } = 0.5f;

    public float removeCardTime { get; init; } = 0.3f;

    /// <summary>For each card that a buff lane scrolls past.</summary>
    public float buffFrameTime { get; init; } = 0.1f;

    /// <summary>The duration of a buff's rotation by one corner, in seconds.</summary>
    public float buffRotateTime { get; init; } = 0.5f;

    public float buffRestartDelay { get; init; } = 1;

    public float postBuffRotateDelay { get; init; } = 0.5f;

    public float buffAddTime { get; init; } = 0.5f;

    public float initialDamageTime { get; init; } = 1;

    public float healthUpdateWaitTime { get; init; } = 0.5f;

    /// <summary>The flight of an attack or a heal.</summary>
    public float projectileTime { get; init; } = 0.5f;

    public float preDeathDelay { get; init; }

    public float deathTime { get; init; } = 1.5f;
}

/// <summary>Event timings by player level. Experienced players get less time to read.</summary>
public sealed class EventTimeConfigGroup
{
    /// <summary>The table's entries, in ascending order.</summary>
    public Entry[] entries { get; init; } = [];

    public int Count => entries.Length;

    /// <summary>The times for a player's level.</summary>
    public EventTimeConfig? this[int position]
    {
        get
        {
            if (entries is not [var first, ..])
                return null;
            return (entries.TakeWhile(entry => entry.from <= position).LastOrDefault() ?? first).data;
        }
    }

    /// <param name="from">The lowest level that it is for.</param>
    public sealed record Entry(int from, EventTimeConfig data);
}
