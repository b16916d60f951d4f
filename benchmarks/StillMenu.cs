using static Engine.UI.Rects;

/// <summary>A menu that nobody touches: the table and the name of the game.</summary>
internal static class StillMenu
{
    public static SceneObject Build()
    {
        var sprites = World.Current.Get<UISprites>();
        return new("Menu")
        {
            Components = [new Canvas { ReferenceSize = new(1280, 720) }],
            Children =
            [
                new("Table") { Components = [new Image(sprites["table"])] },
                new("Title") { Rect = Center(660, 200), Components = [new Image(sprites["title"])] },
            ],
        };
    }
}
