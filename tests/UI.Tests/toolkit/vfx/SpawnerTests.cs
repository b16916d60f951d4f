/*
 * Checks VFX_PrefabSpawner and the components that work with it: the rarity replacer, the touch
 * sparkle and the self-removing particles, and also the pings of the world map. Spawner builds one
 * entry for each delay and does not spawn on enabling, so a test decides when by calling
 * TriggerSpawner. Time passes only when a page is stepped, mostly through Wait.
 */
using System.Numerics;

public class SpawnerTests
{
    /// <summary>
    /// The emitter loops, so it does not end by itself. Once stopped, its last particles die within
    /// 0.2 seconds and VFX_AutoDestroyParticle can remove the object.
    /// </summary>
    private static readonly Template Sparks = new(
        "Sparks",
        static () =>
            new SceneObject
            {
                Components =
                [
                    new Particles
                    {
                        Rate = 50,
                        Loops = true,
                        Lifetime = 0.2f,
                    },
                    new VFX_AutoDestroyParticle(),
                    new VFX_TapTrail_Glider(),
                ],
            }
    );

    private static VFX_PrefabSpawner Spawner(params float[] delays) =>
        new()
        {
            m_SpawnOnEnable = false,
            PrefabList = [.. delays.Select(static delay => new PrefabSpawnerAttributeList { m_Delay = delay, m_Prefab = Sparks })],
        };

    private static void Wait(Page page, double seconds)
    {
        // Subtracting 0.05 repeatedly leaves a small rounding error, and the margin of 0.001 keeps
        // that from adding a step: 0.6 seconds are 12 steps.
        for (; seconds > 0.001; seconds -= 0.05)
            page.Step(0.05);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 1)]
    public void DeactivatingCancelsDelayedSpawns(bool deactivates, int spawned)
    {
        // The entry without delay spawns inside TriggerSpawner, so one instance exists before the
        // object is deactivated. It still counts afterwards, and the entry due after 0.5 seconds
        // is the one that is cancelled.
        var spawner = Spawner(0.5f, 0);
        using var page = new Page(new SceneObject { Components = [spawner] });

        spawner.TriggerSpawner();
        spawner.GetAllInstances().ShouldHaveSingleItem();
        spawner.Object.IsActive = !deactivates;
        Wait(page, 0.6);

        spawner.GetAllInstances().Count.ShouldBe(spawned);
    }

    [Fact]
    public void StoppedInstancesRemoveThemselves()
    {
        var spawner = Spawner(0);
        using var page = new Page(new SceneObject { Components = [spawner] });
        spawner.TriggerSpawner();
        spawner.TriggerSpawner();
        Wait(page, 1);
        // Still two after a second, which shows that the later removal comes from stopping and not
        // from age.
        spawner.Object.Children.Count.ShouldBe(2);

        spawner.StopAllInstances();
        Wait(page, 1);

        spawner.Object.Children.ShouldBeEmpty();
    }

    [Fact]
    public void ADetachedEntryWithoutAContainerSpawnsAtTheRootWithAWarning()
    {
        var spawner = Spawner(0);
        spawner.PrefabList![0].m_Detached = true;
        using var page = new Page(new SceneObject { Rect = Rects.Center(10, 10), Components = [spawner] });
        spawner.SetOffset(0, new Vector3(5, 0, 0));

        spawner.TriggerSpawner();

        var instance = spawner.GetAllInstances().ShouldHaveSingleItem();
        instance.Parent.ShouldBeNull();
        // The spawner sits at the centre of the page, (200, 150), and the offset adds 5 to x. A
        // detached instance has no parent, so this is its place in the world.
        instance.Placement.Position.ShouldBe(new Vector3(205, 150, 0));
        page.Errors.ShouldHaveSingleItem().ShouldContain("A tagged VFX Container is missing");
        page.Errors.Clear();
    }

    /// <summary>
    /// Mythic picks the last of the four templates, and a value outside the enum falls back to the
    /// first. Setup swaps the prefab in the list but spawns nothing.
    /// </summary>
    [Theory]
    [InlineData(CardAsset.Rarity.Mythic, "3")]
    [InlineData((CardAsset.Rarity)77, "0")]
    public void TheReplacerChoosesByRarity(CardAsset.Rarity rarity, string name)
    {
        var spawner = Spawner(0);
        var replacer = new VFX_PrefabSpawner_RarityReplacer
        {
            RarityVFX = [.. "0123".Select(static digit => new Template($"{digit}", () => new()))],
        };
        using var page = new Page(new SceneObject { Components = [spawner, replacer] });

        replacer.Setup(rarity);

        spawner.PrefabList![0].m_Prefab!.Name.ShouldBe(name);
        spawner.GetAllInstances().ShouldBeEmpty();
    }

    [Fact]
    public void ATouchSparkleGlidesOnAfterTheRelease()
    {
        var spawner = Spawner(0);
        var root = new SceneObject { Rect = Rects.Center(1, 1), Components = [spawner] };
        using var page = new Page(root);
        page.Root.Add(
            new UITouchVFX
            {
                m_sparkleroot = root.Rect,
                m_canvas = page.Canvas,
                m_Spawner = spawner,
            }
        );
        // The pointer stays down after a single move of (3, 4), which gives the sparkle its
        // direction and speed.
        page.Drag(new Vector2(100, 100), new Vector2(103, 104), steps: 1, letGo: false);
        var sparkle = spawner.GetAllInstances().ShouldHaveSingleItem();

        page.Release(new Vector2(103, 104));
        page.Step(0.5);

        spawner.GetAllInstances().ShouldBeEmpty();
        // The glide after the release covers (15, 20), five times the last move: (103, 104) + (15,
        // 20) = (118, 124). The position is read from the kept reference, since the spawner no
        // longer lists the instance.
        Vector3.Distance(new Vector3(118, 124, 0), sparkle.Placement.Position).ShouldBeLessThan(0.01f);
    }

    [Fact]
    public void AWaterfallPingsEachDestinationInTurnAndThenPauses()
    {
        var map = new Map([.. Enumerable.Range(0, 4).Select(static i => new SceneObject { Rect = Rects.Center(1, 1, 10 * i) })]);
        // The long lifetime keeps all pings alive, so their count and order show what has been
        // emitted.
        var particles = new Particles { Lifetime = 100 };
        var pings = new VFX_WorldMap_Destinations
        {
            worldMap = map,
            _myParticle = particles,
            Sequence = VFX_WorldMap_Destinations.SequenceType.Waterfall,
        };
        using var page = new Page([new SceneObject { Rect = Rects.Center(1, 1), Components = [particles, pings] }, .. map.destinations]);

        Wait(page, 1.8);
        particles.Count.ShouldBe(2);
        Wait(page, 2);
        // One ping per destination, in list order, and no second round yet. The positions are
        // relative to the emitter, which shares its centre with the first destination.
        particles.Living.ToArray().Select(static particle => (int)MathF.Round(particle.Position.X)).ShouldBe([0, 10, 20, 30]);

        pings.emit = false;
        page.Step();
        // Switching emit off clears living particles too, within one step and long before their
        // lifetime ends.
        particles.Count.ShouldBe(0);
    }

    private sealed record Map(IReadOnlyList<SceneObject> destinations) : IWorldMap;
}
