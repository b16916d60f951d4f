using static Engine.UI.Rects;

/// <summary>What is seen while there is nothing else: the table and the name of the game.</summary>
public static class Welcome
{
    public static SceneObject Build()
    {
        var pieces = World.Current.Get<Pieces>();
        return new("Welcome")
        {
            Components = [new Canvas { ReferenceSize = new(1280, 720) }],
            Children =
            [
                new("Table") { Components = [new Image(pieces["table"])] },
                new("Title") { Rect = Center(660, 200), Components = [new Image(pieces["title"])] },
            ],
        };
    }
}
