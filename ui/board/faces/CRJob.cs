/// <summary>The callbacks that wait for a card's face texture. They are called in the order in which they were added.</summary>
public sealed class CardRenderEvent
{
    private readonly List<Action<Texture>> listeners = [];

    public void AddListener(Action<Texture> listener) => listeners.Add(listener);

    public void Invoke(Texture texture)
    {
        foreach (var listener in listeners)
        {
            try
            {
                listener(texture);
            }
            catch (Exception exception)
            {
                World.Current.Log.Exception(exception);
            }
        }
    }
}

/// <summary>A card that waits for its face to be drawn.</summary>
/// <param name="texture">The texture to draw into. The cache may hold another by then, which must not be
/// overwritten.</param>
public sealed class CRJob(int id, PixelTexture texture)
{
    public int m_ID => id;

    public PixelTexture Texture { get; set; } = texture;

    /// <summary>The face is for one view alone, so requests for the cached face do not wait for this job.</summary>
    public bool IsCloseUp { get; init; }

    public CardRenderEvent m_event { get; } = new();

    /// <summary>The graphics that will show the face.</summary>
    public List<Graphic> Viewers { get; } = [];

    public bool IsInSight => Viewers.Exists(static viewer => viewer != null && viewer.IsInSight);
}
