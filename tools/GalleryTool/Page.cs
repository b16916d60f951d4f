using System.Text.RegularExpressions;

namespace Gallery;

/// <summary>
/// One thing that the game shows, in all its states. A class in the folder "pages" is a page: it needs no further entry
/// anywhere. A person clicks through it, and a script does the same and takes the pictures that the tests compare.
/// </summary>
public abstract partial class Page
{
    /// <summary>All pages by name.</summary>
    public static IReadOnlyList<Page> All { get; } =
    [
        .. typeof(Page)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(Page)) && !type.IsAbstract)
            .Select(static type => (Page)Activator.CreateInstance(type)!)
            .OrderBy(static page => page.Name, StringComparer.Ordinal),
    ];

    /// <summary>The name of the class in words.</summary>
    public string Name =>
        string.Join(
            ' ',
            Words().Matches(GetType().Name).Select(static (word, place) => place == 0 ? word.Value : word.Value.ToLowerInvariant())
        );

    /// <summary>Of the page in units of the layout, and of its pictures in pixels.</summary>
    public virtual Vector2 Size => new(1280, 720);

    /// <summary>The errors in the log are what the page is about. On any other a visit fails by one.</summary>
    public virtual bool ShowsErrors => false;

    /// <summary>The page draws to the screen with cameras of its own, so its canvas is an overlay instead of the game's root.</summary>
    protected virtual bool HasOwnCameras => false;

    protected static UISprites UISprites => World.Current.Get<UISprites>();

    protected static Lettering Lettering => World.Current.Get<Lettering>();

    /// <summary>The art of a card, by its number.</summary>
    protected static Texture Art(int card) =>
        PictureFile.Load(Path.Combine(World.Current.Application.ContentFolder, "pictures/cards", $"{card}.webp"), hasMipmaps: true);

    /// <summary>What stands on the page; the canvas around it is there.</summary>
    public abstract SceneObject Build();

    /// <summary>The whole page. One that shows more than a canvas, such as cameras, builds all of it itself.</summary>
    public virtual SceneObject Open()
    {
        if (HasOwnCameras)
            return new("Page") { Components = [new Canvas { ReferenceSize = Size }], Children = [Build()] };

        var page = UIRoot.Canvas("Page", UILayers.Screen, Build());
        page.Get<Canvas>()!.ReferenceSize = Size;
        return page;
    }

    /// <summary>What the script does. Without more, it looks at the page as it opens.</summary>
    public virtual void Visit(Visitor visitor) => visitor.TakePicture();

    public override string ToString() => Name;

    [GeneratedRegex("[A-Z][a-z0-9]*")]
    private static partial Regex Words();
}
