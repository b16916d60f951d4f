namespace Engine.UI;

/// <summary>Tells the groups around it how much room its object wants. The axis is 0 for the width, 1 for the height.</summary>
public interface ILayoutElement
{
    LayoutSize Measure(int axis);

    /// <summary>Where several components have an opinion, that of the highest priority holds, and the largest among equals.</summary>
    int LayoutPriority => 0;
}

/// <summary>How much room something wants along one axis. A negative value is no opinion.</summary>
/// <param name="Flexible">Its share of the room that is left when all have their preferred size.</param>
public readonly record struct LayoutSize(float Minimum = -1, float Preferred = -1, float Flexible = -1);

/// <summary>Sizes its own rectangle or arranges those of its children.</summary>
internal interface IArranger
{
    bool ArrangesChildren { get; }

    /// <summary>Parents before children, and all widths before the first height.</summary>
    void Arrange(int axis);
}

/// <summary>Is told when the rectangle of its object has another size, whatever the cause, before the next picture.</summary>
public interface ISizeListener
{
    void OnSizeChanged();
}
