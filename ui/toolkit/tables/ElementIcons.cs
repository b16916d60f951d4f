using CardData;

/// <summary>The icon of each <see cref="Element"/>.</summary>
public sealed class ElementIcons : SpriteTable<ElementIcons>;
