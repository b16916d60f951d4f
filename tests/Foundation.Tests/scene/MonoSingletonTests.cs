public class MonoSingletonTests : WorldTest
{
    private sealed class Shop : MonoSingleton<Shop>;

    [DisallowMonoSingletonDynamicCreation]
    private sealed class FrontDoor : MonoSingleton<FrontDoor>;

    private sealed class Helper : Framework.MonoSingleton<Helper>;

    [ExcludeFromBruteForceDisable]
    private sealed class Emergency : Component;

    private sealed class Bystander : Component;

    [Fact]
    public void EachWorldCreatesItsOwnInstanceOnDemand()
    {
        Shop.IsInstantiated.ShouldBeFalse();
        var shop = Shop.Instance;
        shop.ShouldBeSameAs(Shop.Instance);
        (shop.Object.Name, shop.Object.SurvivesSceneChange).ShouldBe(("(singleton) MonoSingletonTests+Shop", true));
        Helper.Instance.Object.Name.ShouldBe("MonoSingleton.Helper");

        using var other = new World();
        using (other.Enter())
            Shop.Instance.ShouldNotBeSameAs(shop);
    }

    [Fact]
    public void ASceneOnlySingletonIsNeverCreatedOnDemand()
    {
        FrontDoor.Instance.ShouldBeNull();
        Lines
            .ShouldHaveSingleItem()
            .ShouldStartWith("Error: MonoSingleton: Attempted to instantiate MonoSingletonTests+FrontDoor dynamically!  You");

        FrontDoor first = new(),
            second = new();
        World.Add(new SceneObject("House") { Components = [first, second] });
        FrontDoor.Instance.ShouldBeSameAs(first);
        Lines[^1].ShouldBe("Error: MonoSingleton: Multiple singletons in the scene - fix this!");
    }

    [Fact]
    public void ADestroyedInstanceIsNotRecreated()
    {
        Shop.Instance.Object.Add<Shop>().DestroyNow();
        Shop.Instance.ShouldBeNull();
        Shop.IsInstantiated.ShouldBeFalse();
        Lines.ShouldBe(["Warning: Singleton: Instance 'MonoSingletonTests+Shop' already destroyed on application quit."]);
    }

    [Fact]
    public void QuittingDisablesOrdinarySceneComponents()
    {
        Emergency emergency = new();
        Bystander bystander = new();
        World.Add(new SceneObject("House") { Components = [new Shop(), emergency, bystander] });
        World.Dispose();
        (emergency.IsEnabled, bystander.IsEnabled).ShouldBe((true, false));
    }
}
