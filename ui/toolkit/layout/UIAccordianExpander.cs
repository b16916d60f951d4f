/// <summary>A foldout that expands to the height that its siblings leave free.</summary>
public sealed class UIAccordianExpander : UIFoldout
{
    /// <summary>The gap between two siblings, in layout units.</summary>
    public float spacing;

    public SceneObject[] siblings = [];

    protected override float Height
    {
        get => layoutElement.PreferredHeight;
        set => layoutElement.PreferredHeight = value;
    }

    protected override void Measure() =>
        fullHeight = Object.Parent!.Rect.Height - siblings.Sum(static sibling => sibling.Rect.Height) - spacing * (siblings.Length - 1);
}
