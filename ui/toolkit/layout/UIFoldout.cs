using System.Numerics;

/// <summary>A part of a list that can be folded away, with an arrow that shows its state.</summary>
public abstract class UIFoldout : Component
{
    private static readonly Quaternion Down = Quaternion.FromEuler(0, 0, -90);

    private Routine? currentTransition;

    /// <summary>Points to the right while it stands upright.</summary>
    public SceneObject? foldoutArrow;
    public required LayoutElement layoutElement;

    /// <summary>Seconds to open or fold.</summary>
    public float transitionTime = 0.25f;

    public bool showByDefault;

    public float fullHeight { get; protected set; }

    public bool shown { get; private set; }

    protected abstract float Height { get; set; }

    public virtual void Toggle()
    {
        if (shown)
            HideAndAnimate();
        else
            ShowAndAnimate();
    }

    public void Show()
    {
        Turn(show: true);
        Height = fullHeight;
    }

    public void Hide()
    {
        Turn(show: false);
        Height = 0;
    }

    public void ShowAndAnimate()
    {
        Turn(show: true);
        Animate(fullHeight);
    }

    public void HideAndAnimate()
    {
        Turn(show: false);
        Animate(0);
    }

    protected abstract void Measure();

    protected override void OnEnabled()
    {
        Run(Open());

        IEnumerator<Wait?> Open()
        {
            yield return null; // then everything around has its size
            Measure();
            if (showByDefault)
                Show();
            else
                Hide();
        }
    }

    private void Turn(bool show)
    {
        currentTransition?.Stop();
        shown = show;
        if (foldoutArrow != null)
            foldoutArrow.Placement.Rotation = show ? Down : Quaternion.Identity;
    }

    /// <summary>Animates from the current value, so that reversing halfway does not jump.</summary>
    private void Animate(float goal)
    {
        currentTransition = Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            if (fullHeight <= 0)
                Height = goal; // emptied meanwhile
            while (Height != goal)
            {
                var step = fullHeight * Clock.Step / transitionTime;
                Height = goal > Height ? Math.Min(Height + step, goal) : Math.Max(Height - step, goal);
                yield return null;
            }
        }
    }
}
