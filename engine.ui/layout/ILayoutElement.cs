namespace Engine.UI;

/// <summary>Reports the size that its object asks of layout groups. Axis 0 is the width, axis 1 the height.</summary>
public interface ILayoutElement
{
    LayoutSize Measure(int axis);

    /// <summary>Decides between several layout elements on one object. The highest priority wins, then the largest size.</summary>
    int LayoutPriority => 0;
}

/// <summary>The sizes that an element asks for along one axis. A negative value means no preference.</summary>
/// <param name="Flexible">Its weight in sharing the space left when all elements have their preferred size.</param>
public readonly record struct LayoutSize(float Minimum = -1, float Preferred = -1, float Flexible = -1);

/// <summary>Sizes its own rectangle or arranges those of its children.</summary>
internal interface IArranger
{
    bool ArrangesChildren { get; }

    /// <summary>Lays out one axis. Called for parents before children, and for all widths before any height.</summary>
    void Arrange(int axis);
}

/// <summary>Is called before the next frame is drawn when the size of its object's rectangle has changed, for any reason.</summary>
public interface ISizeListener
{
    void OnSizeChanged();
}
