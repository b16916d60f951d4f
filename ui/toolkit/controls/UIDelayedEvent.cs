/// <summary>Does something a while after it was switched on, unless it is switched off before.</summary>
public sealed class UIDelayedEvent : Component
{
    public SceneObject[] m_rects = [];

    /// <summary>Seconds of game time.</summary>
    public float m_DelayTime = 1;

    public Action? m_DelayedEvent;

    /// <summary>All canvases take their places now, for events that cannot wait for the end of the frame.</summary>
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
