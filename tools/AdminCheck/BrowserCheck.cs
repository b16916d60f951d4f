/*
 * Drives the admin pages of an in-process test server with a real Chromium and checks what they
 * show and whom they obey. The constructor starts the server and the browser, and Run prepares
 * players, a match and a lock before the three checks. Browser work goes through Await, which
 * keeps stepping the server on the calling thread, because the pages wait for answers from those
 * same frames. The check from other origins comes last, since it ends by releasing the lock that
 * the status page has to show.
 */
using Newtonsoft.Json.Linq;
using PuppeteerSharp;

/// <summary>Opens the admin pages of a server with a running match in Chromium, as an operator and as a page of another site.</summary>
internal sealed class BrowserCheck : IDisposable
{
    /// <summary>
    /// A page that inserted this name as markup would gain an img element, so the checks look for
    /// the name as text and for the absence of any img.
    /// </summary>
    private const string HostileName = "<img src=x>";
    private const int TimeoutMs = 55_000;

    private readonly TestCluster cluster = new();
    private readonly string screenshotFolder;
    private readonly TestServer server;
    private readonly string origin;
    private readonly IBrowser browser;
    private readonly IPage page;

    public BrowserCheck(string screenshotFolder)
    {
        this.screenshotFolder = screenshotFolder;
        // Chromium needs a real socket to connect to, so the transport is set while the world is
        // being prepared. The port can be read only once the server has started.
        server = cluster.StartServer(static world => world.Get<WebTransport>().Current = new SocketWebTransport());
        origin = $"http://127.0.0.1:{server.Services.AdminWebSocketServer.Server!.Port}";
        browser = Await(Puppeteer.LaunchAsync(CreateLaunchOptions()));
        page = Await(browser.NewPageAsync());
        page.DefaultTimeout = TimeoutMs;
        page.DefaultNavigationTimeout = TimeoutMs;
    }

    public void Run()
    {
        var ada = cluster.StartHeadlessPlayer(server, "Ada");
        var other = cluster.StartHeadlessPlayer(server, HostileName);
        var lobbyId = cluster.StartMatch(MatchmakingType.Ranked, ada, other);
        cluster.Advance(seconds: 2);

        // Only the network services register their locks, and this server has mocks.
        server.Do(static () => LockManager.Instance.RegisterLock("User.example", writeKey: "example"));

        CheckStatusPage(lobbyId);
        CheckConsole();
        CheckOtherOrigin();
    }

    public void Dispose()
    {
        // The browser closes while the cluster still exists, because Await steps the cluster until
        // the task ends.
        Await(browser.CloseAsync());
        browser.Dispose();
        cluster.Dispose();
    }

    private static LaunchOptions CreateLaunchOptions()
    {
        var folders = (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator);
        // The first folder on the PATH that holds the file wins. If none does, the result is null
        // and the options below throw.
        var chromium = folders.Select(static folder => Path.Combine(folder, "chromium")).FirstOrDefault(File.Exists);
        List<string> switches = ["--disable-gpu", "--disable-quic", "--disable-background-networking", "--disable-component-update"];

        // Chromium refuses to start its sandbox as root.
        if (Environment.IsPrivilegedProcess)
            switches.Add("--no-sandbox");
        return new LaunchOptions
        {
            ExecutablePath = chromium ?? throw new FileNotFoundException("chromium is not on the PATH"),
            Args = [.. switches],
            DefaultViewport = new ViewPortOptions { Width = 1280, Height = 720 },
            Timeout = TimeoutMs,
        };
    }

    private void CheckStatusPage(LobbyId lobbyId)
    {
        Await(page.GoToAsync(origin));
        WaitForText("#sessions", "Ada (1)");
        WaitForText("#sessions", HostileName);
        WaitForText("#matches", lobbyId.id!);
        WaitForText("#locks", "Release");
        // This comes after the waits, since the absence of an img proves something only once the
        // hostile name has been shown.
        Await(page.QuerySelectorAsync("img")).ShouldBeNull();
        TakeScreenshot("status");
    }

    private void CheckConsole()
    {
        Await(page.GoToAsync(origin + "/console.html"));
        WaitForText("#state", "Connected");
        Type("help", "Enter");
        WaitForText("#log", "clear : ");

        // Tab has to complete the name and add a space, so that the word typed next becomes its
        // argument: "setlogginglevel warning".
        Type("setl", "Tab");
        WaitForInput("setlogginglevel ");
        Type("warning", "Enter");
        WaitForText("#log", "Set override logging level to Warning");

        // The warning is logged on the server and has to reach the open console page, again as
        // plain text.
        server.Do(static () => Logging.GetLogger(typeof(BrowserCheck)).LogWarning($"A warning about {HostileName}"));
        WaitForText("#log .warning", $"A warning about {HostileName}");
        Await(page.QuerySelectorAsync("img")).ShouldBeNull();

        // Empty text types nothing, so only the key is pressed. The history is expected to bring
        // back the command's name without its argument or the trailing space.
        Type("", "ArrowUp");
        WaitForInput("setlogginglevel");
        TakeScreenshot("console");
    }

    /// <summary>The same server under another host name is another site to the browser, and its JSON pages restrict no script.</summary>
    private void CheckOtherOrigin()
    {
        // Tries to release the lock with an image and with a fetch, then to open the console
        // socket, and returns true only if the socket opens. Errors count as finished steps, so a
        // refused request does not leave the script hanging. Whether the release worked is not in
        // the result; the callers read that from ListLocks.
        const string Attack = """
            async (origin, lockId) => {
                const release = origin + "/lock-manager/release?lockId=" + encodeURIComponent(lockId);
                await new Promise(done => Object.assign(new Image(), { onload: done, onerror: done, src: release }));
                await fetch(release, { mode: "no-cors" }).catch(() => {});
                const socket = new WebSocket(origin.replace("http", "ws") + "/Console");
                return new Promise(done => Object.assign(socket, { onopen: () => done(true), onerror: () => done(false) }));
            }
            """;
        var lockId = ListLocks()[0];

        Await(page.GoToAsync(origin.Replace("127.0.0.1", "localhost") + "/sessions/status"));
        Await(page.EvaluateFunctionAsync<bool>(Attack, origin, lockId)).ShouldBeFalse("Another origin opened the console");
        ListLocks().ShouldContain(lockId);

        // These addresses reach the loopback listener too, and the browser does not mark requests to them as cross-site.
        foreach (var alias in (string[])["0.0.0.0", "[::ffff:127.0.0.1]"])
        {
            Await(page.EvaluateFunctionAsync<bool>(Attack, origin.Replace("127.0.0.1", alias), lockId)).ShouldBeFalse(alias);
            ListLocks().ShouldContain(lockId, alias);
        }

        // The same script succeeds from the server's own origin, so it was the origin that stopped it.
        Await(page.GoToAsync(origin + "/sessions/status"));
        Await(page.EvaluateFunctionAsync<bool>(Attack, origin, lockId)).ShouldBeTrue();
        ListLocks().ShouldNotContain(lockId);
    }

    /// <summary>
    /// Asks the server object directly and not through the browser, so the answer does not depend
    /// on the page that is open.
    /// </summary>
    private List<string> ListLocks()
    {
        var json = System.Text.Encoding.UTF8.GetString(server.GetAdminPage("/lock-manager/status").Content);
        return [.. JArray.Parse(json).Select(static held => (string)held["lockId"]!)];
    }

    private void Type(string text, string key)
    {
        Await(page.TypeAsync("#command", text));
        Await(page.Keyboard.PressAsync(key));
    }

    /// <summary>
    /// The command input must already be on the page, because reading the value of a missing
    /// element throws instead of waiting.
    /// </summary>
    private void WaitForInput(string text) =>
        WaitFor("(selector, text) => document.querySelector(selector).value === text", "#command", text);

    /// <summary>
    /// A missing element gives undefined, which WaitFor turns into false, so this also waits for
    /// the element to appear.
    /// </summary>
    private void WaitForText(string selector, string text) =>
        WaitFor("(selector, text) => document.querySelector(selector)?.textContent.includes(text)", selector, text);

    /// <summary>
    /// Evaluates the condition again and again until it holds. Each evaluation goes through Await
    /// and so lets the server run frames, which is how new content can reach the page between two
    /// tries.
    /// </summary>
    private void WaitFor(string condition, string selector, string text)
    {
        var giveUpAt = Environment.TickCount64 + TimeoutMs;
        while (!Await(page.EvaluateFunctionAsync<bool>($"(...args) => Boolean(({condition})(...args))", selector, text)))
        {
            if (Environment.TickCount64 > giveUpAt)
                throw new TimeoutException($"{selector} never showed '{text}'");
        }
    }

    private void TakeScreenshot(string name) =>
        Await(page.ScreenshotAsync(Path.Combine(screenshotFolder, name + ".png"), new ScreenshotOptions { FullPage = true }));

    private T Await<T>(Task<T> task)
    {
        // The cast selects the overload below; without it this method would call itself without
        // end. Once that returns, the task has completed and Result does not block.
        Await((Task)task);
        return task.Result;
    }

    /// <summary>Runs the server's frames, with its clock standing, until the browser has finished.</summary>
    private void Await(Task task)
    {
        // Blocking on the task instead would stop the frames that the browser is waiting for, and
        // neither side would go on.
        while (!task.IsCompleted)
        {
            cluster.Step(seconds: 0);
            MainLoop.Sleep(0.002);
        }
        // Rethrows a failure of the task as its own exception, not wrapped in an
        // AggregateException.
        task.GetAwaiter().GetResult();
    }
}
