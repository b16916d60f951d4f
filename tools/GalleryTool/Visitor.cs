using Desktop;
using Tarvel.Infrastructure;

namespace Gallery;

/// <summary>Runs a page's script with a simulated pointer and a manual clock, and takes screenshots.</summary>
public sealed class Visitor : IDisposable
{
    private const double Frame = 1 / 60.0;

    private readonly Window window;
    private readonly Page page;
    private readonly DirectoryInfo device = Directory.CreateTempSubdirectory("gallery-");
    private readonly RenderTexture target;
    private World world = null!;
    private World.Scope scope;
    private readonly List<string> errors = [];
    private readonly List<(string Name, PixelTexture Picture)> pictures = [];

    private Visitor(Window window, Page page)
    {
        this.window = window;
        this.page = page;
        target = new RenderTexture((int)page.Size.X, (int)page.Size.Y);
        Open();
    }

    /// <summary>The client of a <see cref="ClientPage"/>. Null on other pages.</summary>
    public TestShell? Shell { get; private set; }

    private void OpenClient(ClientPage clientPage)
    {
        window.Renderer.IsScreenOff = true;
        Shell = new TestShell(
            client =>
            {
                client.Get<Screen>().Renderer = window.Renderer;
                client.FixTag("player");
            },
            clientPage.ConfigureServer
        )
        {
            FailsOnErrors = !page.ShowsErrors,
        };
        world = Shell.World;

        // Adverts come and go. They would make every screenshot of the main menu change with them.
        Shell.Server.Do(static () => AdvertConfigManager.Instance.Config = null);
        clientPage.Open(Shell);
        Root = Shell.UI.Object;
    }

    private void Open()
    {
        if (page is ClientPage clientPage)
        {
            OpenClient(clientPage);
            return;
        }

        world = new World(randomSeed: 1);
        world.Application.PersistentFolder = device.FullName;
        scope = world.Enter();
        world.Log.Written += (type, text, _) =>
        {
            if (!page.ShowsErrors && type is (LogType.Error or LogType.Exception or LogType.Assert))
                errors.Add(text);
        };
        var screen = world.Get<Screen>();
        screen.Size = page.Size;
        screen.NativeSize = page.Size;
        screen.Renderer = window.Renderer;
        window.Renderer.IsScreenOff = true;
        Root = page.Open();
        world.Add(Root);
        Wait(2 * Frame); // what starts in the first frame is seen in the second
    }

    /// <summary>The page as it opened.</summary>
    public SceneObject Root { get; private set; } = null!;

    /// <summary>Visits a page and returns its screenshots. An error that the page logs fails the visit.</summary>
    public static IReadOnlyList<(string Name, PixelTexture Picture)> Visit(Window window, Page page)
    {
        using var visitor = new Visitor(window, page);
        page.Visit(visitor);
        if (visitor.errors.Count > 0)
            throw new InvalidOperationException($"{page.Name}: {string.Join(Environment.NewLine, visitor.errors)}");
        return visitor.pictures;
    }

    /// <summary>Lets time pass, frame by frame.</summary>
    public void Wait(double seconds)
    {
        for (var frames = (int)Math.Round(seconds / Frame); frames > 0; frames--)
        {
            if (Shell is null)
                world.Step(Frame);
            else
                Shell.Cluster.Step();
        }
    }

    /// <summary>Puts the pointer on an object, known by its name or the end of its path, and presses it.</summary>
    public void Press(string name)
    {
        world.Get<Input>().PressPointer(PlaceOf(name));
        Wait(Frame);
    }

    /// <summary>Moves the pointer, pressed or not, in a tenth of a second.</summary>
    public void Move(string name, float x = 0, float y = 0)
    {
        var input = world.Get<Input>();
        var from = input.PointerPosition;
        var to = PlaceOf(name) + new Vector2(x, y);
        for (var i = 1; i <= 6; i++)
        {
            input.MovePointer(Vector2.Lerp(from, to, i / 6f));
            Wait(Frame);
        }
    }

    public void Release()
    {
        var input = world.Get<Input>();
        input.ReleasePointer(input.PointerPosition);
        Wait(Frame);
    }

    public void Click(string name)
    {
        Press(name);
        Release();
    }

    /// <summary>Turns the wheel where the pointer is. Positive notches scroll up.</summary>
    public void Scroll(int notches)
    {
        world.Get<Input>().Scroll(new Vector2(0, notches));
        Wait(Frame);
    }

    public void Type(string text)
    {
        world.Get<Input>().Type(text);
        Wait(Frame);
    }

    public void Type(Key key)
    {
        world.Get<Input>().PressKey(key);
        Wait(Frame);
        world.Get<Input>().ReleaseKey(key);
        Wait(Frame);
    }

    /// <param name="moment">The suffix of the screenshot's name, for a page that has several.</param>
    public void TakePicture(string? moment = null)
    {
        var renderer = window.Renderer;
        renderer.Capture = target;
        renderer.IsScreenOff = false;
        world.Step(0);
        renderer.Capture = null;
        renderer.IsScreenOff = true;
        var picture = new PixelTexture(target.Width, target.Height);
        renderer.Read(target, picture.Pixels);
        pictures.Add((moment is null ? page.Name : $"{page.Name}, {moment}", picture));
    }

    private Vector2 PlaceOf(string name)
    {
        var found = Find(Root, name.Split('/')) ?? throw new ArgumentException($"Nothing on the page {page} is called '{name}'");
        var place = found.Rect.PointToWorld(new Vector3(found.Rect.Local.Center, 0));
        return ScreenPoints.ToScreen(found.GetInParents<Canvas>()?.Root.Camera, place);
    }

    private static SceneObject? Find(SceneObject from, string[] path)
    {
        if (from.Name == path[0] && (path.Length == 1 ? from : from.Find(string.Join('/', path[1..]))) is { } found)
            return found;
        return from.Children.Select(child => Find(child, path)).FirstOrDefault(static found => found is not null);
    }

    public void Dispose()
    {
        Close();
        device.Delete(recursive: true);
        window.Renderer.IsScreenOff = false;
    }

    private void Close()
    {
        if (Shell is not null)
        {
            Shell.Dispose();
            return;
        }
        world.Dispose();
        scope.Dispose();
    }
}
