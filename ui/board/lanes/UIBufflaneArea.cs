/// <summary>Marks the area of a seat's lane, on which cards are dropped.</summary>
public sealed class UIBufflaneArea : Component;
