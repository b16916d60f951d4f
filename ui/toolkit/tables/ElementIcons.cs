using CardData;

/// <summary>By <see cref="Element"/>.</summary>
public sealed class ElementIcons : SpriteTable<ElementIcons>;
