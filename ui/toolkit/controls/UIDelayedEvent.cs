/// <summary>Calls an action after a delay from being enabled, unless it is disabled first.</summary>
public sealed class UIDelayedEvent : Component
{
    public SceneObject[] m_rects = [];

    /// <summary>Seconds of game time.</summary>
    public float m_DelayTime = 1;

    public Action? m_DelayedEvent;

    /// <summary>Lays out all canvases now, for events that cannot wait for the end of the frame.</summary>
    public void _ForceUpdateCanvases() => Stage.Of(World).Arrange();

    public void _ForceRectDirty(int index) => m_rects[index].ArrangeNow();

    public void _ForceAllRectDirty()
    {
        foreach (var rect in m_rects)
            rect.ArrangeNow();
    }

    protected override void OnEnabled()
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return Wait.Seconds(m_DelayTime);
            m_DelayedEvent?.Invoke();
        }
    }

    protected override void OnDisabled() => StopRoutines();
}
