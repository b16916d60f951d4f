public sealed class SceneTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> log = [];

    public SceneTests()
    {
        world.Log.Written += (type, text, _) => log.Add($"{type} {text.Split('\n')[0]}");
        world.Scenes.Declare("Menu", () => [new SceneObject("Camera"), new SceneObject("Buttons")]);
        world.Scenes.Declare(
            "Board",
            () => [new SceneObject("Hand") { Tag = "Zone", Children = [new("Card") { Components = [new Card()] }] }]
        );
        world.Scenes.Declare("Broken", BrokenScene);
    }

    private sealed class Card : Component;

    private static IEnumerable<SceneObject> BrokenScene()
    {
        yield return new SceneObject("Half");
        throw new InvalidOperationException("no deck");
    }

    private string Roots => string.Join(" ", world.Scenes.Loaded.SelectMany(scene => scene.Roots));

    public void Dispose() => world.Dispose();

    [Fact]
    public void ASceneReplacesAllButPersistentObjectsOrLoadsAdditively()
    {
        world.Add(new SceneObject("Network") { SurvivesSceneChange = true });
        world.Add(new SceneObject("Splash"));
        var menu = world.Scenes.Load("Menu");
        Roots.ShouldBe("Network Splash");
        world.Scenes.IsLoaded("Menu").ShouldBeFalse();
        menu.IsDone.ShouldBeFalse();

        world.Step(0.01);
        menu.IsDone.ShouldBeTrue();
        Roots.ShouldBe("Network Camera Buttons");

        world.Scenes.LoadAdditive("Board");
        world.Step(0.01);
        Roots.ShouldBe("Network Camera Buttons Hand");
        world.Scenes.Active.Name.ShouldBe("Menu");
        world.Find<Card>().ShouldNotBeNull();
        world.FindTagged("Zone").ShouldNotBeNull();

        var hand = world.FindNamed("Hand")!;
        hand.IsActive = false;
        world.Find<Card>().ShouldBeNull();
        world.FindNamed("Card").ShouldBeNull();

        world.Scenes.Find("Board")!.Roots[0].Children[0].Parent = null;
        world.FindNamed("Card")!.SurvivesSceneChange = true;
        world.Scenes.Unload("Board");
        world.Step(0.01);
        Roots.ShouldBe("Network Card Camera Buttons");
        (hand == null).ShouldBeTrue();
    }

    [Fact]
    public void RootsOfASceneCanMoveElsewhereBeforeItIsUnloaded()
    {
        var network = world.Add(new SceneObject("Network") { SurvivesSceneChange = true });
        var change = world.Scenes.LoadAdditive("Menu");
        world.Step(0.01);
        foreach (var root in change.Scene!.Roots.ToArray())
            root.Parent = network;
        world.Scenes.Unload("Menu");
        world.Step(0.01);
        network.Children.Select(child => child.Name).ShouldBe(["Camera", "Buttons"]);
        world.Scenes.Find("Menu").ShouldBeNull();
    }

    [Fact]
    public void AnUnknownSceneIsNullAndABrokenOneLeavesNothing()
    {
        var missing = world.Scenes.Load("Shop");
        missing.IsDone.ShouldBeTrue();
        missing.Scene.ShouldBeNull();
        var broken = world.Scenes.LoadAdditive("Broken");
        world.Step(0.01);
        broken.IsDone.ShouldBeTrue();
        broken.Scene!.IsLoaded.ShouldBeFalse();
        Roots.ShouldBe("");
        log.ShouldBe(["Error There is no scene Shop", "Exception System.InvalidOperationException: no deck"]);
    }
}
