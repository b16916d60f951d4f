public class CopyTests
{
    private sealed class Badge : Component
    {
        public int Count { get; set; }
        public SceneObject? Icon { get; set; }
        public SceneObject?[] Stars { get; set; } = [];
        public Action? OnClick { get; set; }
        public Badge? m_Other;
        public event Action? Changed;

        public void Click() => Count++;

        public bool HasListeners => Changed is not null;
    }

    [Fact]
    public void ACopyHasTheCurrentStateAndRemappedReferences()
    {
        using var world = new World();
        var elsewhere = new Badge();
        var badge = new Badge { Count = 1, m_Other = elsewhere };
        var icon = new SceneObject("Icon") { Placement = { LocalPosition = new(1, 2, 3) } };
        var loot = world.Add(
            new SceneObject("Loot")
            {
                Components = [badge],
                Children = [icon],
                Placement = { LocalPosition = new(5, 0, 0) },
            }
        );
        (badge.Icon, badge.Stars, badge.OnClick, badge.Count) = (icon, [icon, null, world.Add(new SceneObject("Sky"))], badge.Click, 7);
        badge.Changed += () => { };
        var layer = world.Add(new SceneObject("Highlights") { Placement = { LocalPosition = new(100, 0, 0) } });

        var copy = loot.Copy(layer, keepWorldPlacement: true);
        var copied = copy.Get<Badge>()!;
        copy.Name.ShouldBe("Loot(Clone)");
        copy.Placement.Position.X.ShouldBe(5);
        copy.Children[0].Placement.LocalPosition.ShouldBe(new(1, 2, 3));
        copied.Icon.ShouldBeSameAs(copy.Children[0]);
        copied.Stars.ShouldBe([copy.Children[0], null, badge.Stars[2]]);
        copied.m_Other.ShouldBeSameAs(elsewhere);
        copied.HasListeners.ShouldBeFalse();
        copied.OnClick!();
        (copied.Count, badge.Count).ShouldBe((8, 7));
        loot.Copy().Placement.LocalPosition.X.ShouldBe(5);
    }

    [Fact]
    public void EachTemplateCopyIsBuiltAgainAndKeepsItsActiveState()
    {
        using var world = new World();
        using var current = world.Enter();
        var template = new Template("Card", () => new SceneObject { IsActive = false, Children = [new("Art")] });
        SceneObject first = template.Instantiate(),
            second = template.Instantiate(first);
        (first.Name, first.IsActive, second.Parent).ShouldBe(("Card(Clone)", false, first));
        first.Children[0].ShouldNotBeSameAs(second.Children[0]);

        var unborn = new Template("Card", () => new SceneObject { Children = [new("Badge") { Components = [new Badge()] }] }).Build();
        unborn.GetInChildren<Badge>().ShouldNotBeNull();
    }
}
