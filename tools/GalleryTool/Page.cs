using System.Text.RegularExpressions;

namespace Gallery;

/// <summary>
/// A gallery page, which shows one part of the game in all its states. Subclasses are found by reflection. A person can
/// click through a page, and its script takes the screenshots that the tests compare.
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

    /// <summary>The page's size in layout units, which is also that of its screenshots in pixels.</summary>
    public virtual Vector2 Size => new(1280, 720);

    /// <summary>Whether the page logs errors on purpose. On any other page, a logged error fails the visit.</summary>
    public virtual bool ShowsErrors => false;

    /// <summary>How many pixels may differ from an approved picture, for a page whose result depends on the processor.</summary>
    public virtual int ToleratedPixels => 0;

    /// <summary>The page draws to the screen with cameras of its own, so its canvas is an overlay instead of the game's root.</summary>
    protected virtual bool HasOwnCameras => false;

    protected static UISprites UISprites => World.Current.Get<UISprites>();

    protected static Lettering Lettering => World.Current.Get<Lettering>();

    /// <summary>The art of a card, by its number.</summary>
    protected static Texture Art(int card) =>
        PictureFile.Load(Path.Combine(World.Current.Application.ContentFolder, "pictures/cards", $"{card}.webp"), hasMipmaps: true);

    /// <summary>Builds the page's content, without the canvas around it.</summary>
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

    /// <summary>The page's script. By default it takes one screenshot of the page as it opens.</summary>
    public virtual void Visit(Visitor visitor) => visitor.TakePicture();

    public override string ToString() => Name;

    [GeneratedRegex("[A-Z][a-z0-9]*")]
    private static partial Regex Words();
}
