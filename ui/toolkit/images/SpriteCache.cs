using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

/// <summary>Sprites by name, each loaded on first use and kept until <see cref="Release"/>. Thread-safe.</summary>
internal sealed class SpriteCache(Func<string, Sprite> load)
{
    private readonly ConcurrentDictionary<string, Lazy<Sprite>> kept = new();
    private readonly ConcurrentDictionary<string, WeakReference<Sprite>> released = new();

    /// <summary>Keeps a released sprite alive with its texture, which is all that a material or a raw image refers to.</summary>
    private readonly ConditionalWeakTable<Texture, Sprite> spritesByTexture = [];

    public Sprite this[string name] => Find(name).Value;

    /// <summary>Starts to load a sprite on the thread pool.</summary>
    public void Preload(string name)
    {
        if (kept.ContainsKey(name))
            return;
        var sprite = Find(name);
        World.Current.Compute(() => sprite.Value);
    }

    /// <summary>Leaves the sprites to the garbage collector. Those that are still in use are found again, not loaded twice.</summary>
    public void Release()
    {
        foreach (var (name, lazy) in kept)
        {
            if (!lazy.IsValueCreated)
                continue;
            var sprite = lazy.Value;
            spritesByTexture.AddOrUpdate(sprite.Texture, sprite);
            released[name] = new WeakReference<Sprite>(sprite);
            kept.TryRemove(name, out _);
        }
    }

    private Lazy<Sprite> Find(string name) => kept.GetOrAdd(name, static (name, self) => self.Create(name), this);

    private Lazy<Sprite> Create(string name) =>
        released.TryGetValue(name, out var weak) && weak.TryGetTarget(out var sprite) ? new(sprite) : new(() => load(name));
}
