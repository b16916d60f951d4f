namespace Gallery;

/// <summary>
/// A page that is the whole client, against a real server in this process. The script drives it through a
/// <see cref="TestShell"/>.
/// </summary>
public abstract class ClientPage : Page
{
    /// <summary>Starts the front end and goes to what the page is about. A person takes over from there.</summary>
    public abstract void Open(TestShell shell);

    /// <summary>What the script does. Of the visitor, use <see cref="Visitor.TakePicture"/> and <see cref="Visitor.Wait"/>.</summary>
    public virtual void Visit(TestShell shell, Visitor visitor) => visitor.TakePicture();

    /// <summary>Runs in the server's world before it starts.</summary>
    public virtual void ConfigureServer(World world) { }

    public sealed override void Visit(Visitor visitor) => Visit(visitor.Shell!, visitor);

    /// <summary>Builds the placeholder that is shown for this page while browsing the gallery.</summary>
    public sealed override SceneObject Build() =>
        Kit.Text($"This page runs a client of its own. Start it with: tools/gallery \"{Name}\"", size: 24);
}
