namespace Tarvel.Infrastructure;

/// <summary>A value of a <see cref="JsonGameProfile"/> that remembers whether it has to be saved.</summary>
public sealed class JsonGameProfileField<T>(T key)
{
    /// <summary>The value. Assigning a different one sets <see cref="IsDirty"/>.</summary>
    public T Key
    {
        get => key;
        set
        {
            if (EqualityComparer<T>.Default.Equals(key, value))
                return;
            key = value;
            IsDirty = true;
        }
    }

    public bool IsDirty { get; set; }
}
