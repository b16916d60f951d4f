using System.Numerics;

/// <summary>Folds out to the height of what is in it.</summary>
public sealed class UIAutoResizingLayoutElement : UIFoldout
{
    /// <summary>The object that is folded away. Its children decide its height.</summary>
    public required SceneObject content;

    protected override float Height
    {
        get => layoutElement.MinHeight;
        set
        {
            layoutElement.MinHeight = value;
            layoutElement.PreferredHeight = value;
        }
    }

    /// <summary>What is in it changes from one time to the next.</summary>
    public override void Toggle()
    {
        Measure();
        base.Toggle();
    }

    /// <summary>Takes the height of new content, without a word about open or folded.</summary>
    public void Resize()
    {
        Measure();
        Height = fullHeight;
    }

    public void RecalculateHeight() => Measure();

    protected override void Measure()
    {
        content.ArrangeNow();
        fullHeight = content.Children.Any(static child => child.IsActive && child.Placement.LocalScale != Vector3.Zero)
            ? content.Rect.Height
            : 0;
    }
}
