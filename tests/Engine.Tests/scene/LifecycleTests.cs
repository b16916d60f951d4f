public sealed class LifecycleTests : IDisposable
{
    private readonly List<string> events = [];
    private readonly World world = new();

    public LifecycleTests() => world.Log.Written += (type, text, _) => events.Add($"{type} {text.Split('\n')[0]}");

    private string Events
    {
        get
        {
            var all = string.Join(", ", events);
            events.Clear();
            return all;
        }
    }

    /// <summary>Records each callback, and then runs the action that the test has set for it.</summary>
    private class Actor(LifecycleTests test, string name) : Component
    {
        public Dictionary<string, Action<Actor>> On { get; } = [];

        protected override void OnCreated() => Record("created");

        protected override void OnEnabled() => Record("enabled");

        protected override void OnStarted() => Record("started");

        protected override void OnUpdate() => Record("update");

        protected override void OnLateUpdate()
        {
            if (On.ContainsKey("late"))
                Record("late");
        }

        protected override void OnDisabled() => Record("disabled");

        protected override void OnDestroyed() => Record("destroyed");

        private void Record(string what)
        {
            test.events.Add($"{name} {what}");
            if (On.TryGetValue(what, out var act))
                act(this);
        }
    }

    private Actor New(string name) => new(this, name);

    public void Dispose() => world.Dispose();

    [Fact]
    public void ATreeIsCompleteBeforeItsFirstOnCreated()
    {
        Actor parent = New("parent"),
            child = New("child");
        parent.On["created"] = it => it.Object.GetInChildren<Actor>().ShouldBe(it);
        child.On["created"] = it => it.Object.GetInParents<Actor>().ShouldBe(it);
        world.Add(new SceneObject("Parent") { Components = [parent], Children = [new("Child") { Components = [child] }] });
        Events.ShouldBe("parent created, child created, parent enabled, child enabled");
        world.Step(0.01);
        Events.ShouldBe("parent started, child started, parent update, child update");
    }

    [Fact]
    public void AnInactiveObjectGetsOnCreatedAtItsFirstActivation()
    {
        var shown = world.Add(
            new SceneObject
            {
                IsActive = false,
                Components = [New("a")],
                Children = [new() { Components = [New("b")] }],
            }
        );
        shown.Add(New("c"));
        world.Step(0.01);
        Events.ShouldBe("");
        shown.IsActive = true;
        Events.ShouldBe("a created, c created, b created, a enabled, c enabled, b enabled");
        shown.IsActive = false;
        shown.IsActive = true;
        Events.ShouldBe("a disabled, c disabled, b disabled, a enabled, c enabled, b enabled");
        world.Step(0.01);
        Events.ShouldBe("a started, c started, b started, a update, c update, b update");
    }

    [Fact]
    public void ADisabledComponentOnlyGetsOnCreated()
    {
        var quiet = New("a");
        quiet.IsEnabled = false;
        var root = world.Add(new SceneObject { Components = [quiet] });
        world.Step(0.01);
        Events.ShouldBe("a created");
        quiet.IsEnabled = true;
        world.Step(0.01);
        Events.ShouldBe("a enabled, a started, a update");
        quiet.IsEnabled = false;
        root.IsActive = false;
        root.DestroyNow();
        Events.ShouldBe("a disabled, a destroyed");
    }

    [Fact]
    public void CallbacksCanAddDestroyAndDisableComponents()
    {
        Actor first = New("first"),
            second = New("second"),
            third = New("third");
        var root = world.Add(new SceneObject { Components = [first, second, third] });
        world.Step(0.01);
        events.Clear();

        first.On["update"] = it =>
        {
            it.On.Clear();
            second.IsEnabled = false;
            third.DestroyNow();
            it.Object.Add(New("fourth"));
            it.DestroyNow();
        };
        world.Step(0.01);
        Events.ShouldBe(
            "first update, second disabled, third disabled, third destroyed, fourth created, fourth enabled, first disabled, first destroyed"
        );
        root.Components.Count.ShouldBe(2);
        world.Step(0.01);
        Events.ShouldBe("fourth started, fourth update");
    }

    [Theory]
    [InlineData(
        "created",
        "a created, Exception System.Exception: a, b created, a enabled, b enabled, a started, b started, a update, b update, a disabled, b disabled, a destroyed, b destroyed"
    )]
    [InlineData(
        "enabled",
        "a created, b created, a enabled, Exception System.Exception: a, b enabled, a started, b started, a update, b update, a disabled, b disabled, a destroyed, b destroyed"
    )]
    [InlineData(
        "started",
        "a created, b created, a enabled, b enabled, a started, Exception System.Exception: a, b started, a update, b update, a disabled, b disabled, a destroyed, b destroyed"
    )]
    [InlineData(
        "update",
        "a created, b created, a enabled, b enabled, a started, b started, a update, Exception System.Exception: a, b update, a disabled, b disabled, a destroyed, b destroyed"
    )]
    [InlineData(
        "disabled",
        "a created, b created, a enabled, b enabled, a started, b started, a update, b update, a disabled, Exception System.Exception: a, b disabled, a destroyed, b destroyed"
    )]
    [InlineData(
        "destroyed",
        "a created, b created, a enabled, b enabled, a started, b started, a update, b update, a disabled, b disabled, a destroyed, Exception System.Exception: a, b destroyed"
    )]
    public void AnExceptionDoesNotStopOtherCallbacks(string callback, string expected)
    {
        var faulty = New("a");
        faulty.On[callback] = _ => throw new Exception("a");
        var root = world.Add(new SceneObject { Components = [faulty, New("b")] });
        world.Step(0.01);
        root.DestroyNow();
        Events.ShouldBe(expected);
    }

    [Fact]
    public void AnObjectBeingDestroyedCannotBeReactivated()
    {
        Actor stubborn = New("a"),
            other = New("b");
        stubborn.On["disabled"] = it =>
        {
            it.Object.IsActive = false;
            it.Object.IsActive = true;
            it.Object.DestroyNow();
            it.Object.Add(New("late"));
            other.Object.DestroyNow();
        };
        var root = world.Add(new SceneObject { Components = [other], Children = [new("Child") { Components = [stubborn] }] });
        events.Clear();
        stubborn.Object.DestroyNow();
        Events.ShouldBe("a disabled, b disabled, b destroyed, a destroyed");
        (root == null).ShouldBeTrue();
        (stubborn == null).ShouldBeTrue();
        Should.Throw<InvalidOperationException>(() => new SceneObject("Late").Parent = root);
        Should.Throw<InvalidOperationException>(() => root!.Add(New("late")));
        world.Step(0.01);
        Events.ShouldBe("");
    }

    [Fact]
    public void SiblingsStayUsableWhileAComponentIsDisabledForDestruction()
    {
        Actor seat = New("seat"),
            entity = New("entity");
        seat.On["disabled"] = it => it.Object.Get<Actor>().ShouldBe(seat);
        entity.On["disabled"] = _ => (seat != null).ShouldBeTrue();
        var root = world.Add(new SceneObject { Components = [seat, entity] });
        events.Clear();
        root.Destroy();
        Events.ShouldBe("");
        world.Step(0.01);
        Events.ShouldBe(
            "seat started, entity started, seat update, entity update, seat disabled, entity disabled, seat destroyed, entity destroyed"
        );
    }

    [Fact]
    public void ReparentingUpdatesActivationAndKeepsTheChosenTransform()
    {
        var shelf = world.Add(
            new SceneObject("Shelf") { IsActive = false, Placement = { LocalPosition = new(10, 0, 0), LocalScale = new(2, 2, 2) } }
        );
        var card = world.Add(new SceneObject("Card") { Components = [New("card")], Placement = { LocalPosition = new(1, 0, 0) } });
        events.Clear();
        card.Parent = shelf;
        Events.ShouldBe("card disabled");
        card.Placement.Position.ShouldBe(new(1, 0, 0));
        card.Placement.LocalPosition.ShouldBe(new(-4.5f, 0, 0));
        card.Placement.LocalScale.ShouldBe(new(0.5f, 0.5f, 0.5f));
        card.Parent = null;
        Events.ShouldBe("card enabled");
        card.Placement.LocalScale.ShouldBe(new(1, 1, 1));
        shelf.Add(card);
        card.Placement.Position.ShouldBe(new(12, 0, 0));
        Should.Throw<InvalidOperationException>(() => shelf.Parent = card);
    }

    [Fact]
    public void SiblingsKeepTheOrderThatTheyAreGiven()
    {
        var hand = world.Add(new SceneObject { Children = [new("a"), new("b"), new("c")] });
        hand.Children[2].MoveToFirst();
        hand.Children[1].MoveToLast();
        hand.Children[0].SiblingIndex = 1;
        hand.Children.Select(child => child.Name).ShouldBe(["b", "c", "a"]);
        hand.Children.Select(child => child.SiblingIndex).ShouldBe([0, 1, 2]);
    }
}
