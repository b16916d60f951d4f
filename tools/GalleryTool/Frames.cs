/*
 * Puts a page's content on a canvas with the page's own reference size.
 */
namespace Gallery;

/// <summary>What every page stands in.</summary>
internal static class Frames
{
    public static SceneObject Around(Page page) => new("Gallery")
    {
        Components = [new Canvas { ReferenceSize = page.Size }],
        Children = [page.Build()],
    };
}
