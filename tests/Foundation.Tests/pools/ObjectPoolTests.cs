public class ObjectPoolTests : WorldTest
{
    private sealed class Parcel : IObjectPoolItem
    {
        public int Size;
        public int Resets;

        public void PoolReset() => Resets++;
    }

    [Fact]
    public void AnEmptyPoolGrowsAndReusesTheLastReturnedObject()
    {
        var pool = new ObjectPool<Parcel>(0);
        var parcel = pool.Allocate();
        (pool.Capacity, pool.Used, pool.Available).ShouldBe((1, 1, 0));
        pool.Free(parcel);
        (pool.Capacity, pool.Used, pool.Available).ShouldBe((1, 0, 1));
        pool.Allocate().ShouldBeSameAs(parcel);
    }

    [Fact]
    public void NewObjectsAreMadeFromTheArgument()
    {
        var pool = new ObjectPool<Parcel, int>(size => new Parcel { Size = size }, 3, 1);
        new[] { pool.Allocate(5).Size, pool.Allocate(5).Size, pool.Allocate().Size }.ShouldBe([3, 5, 3]);

        Action<Parcel>? finish = null;
        Parcel? delivered = null;
        var slow = new BaseObjectPoolAsync<Parcel>(callback => finish = callback);
        slow.Allocate(parcel => delivered = parcel);
        (slow.Capacity, delivered).ShouldBe((0, null));
        finish!(new Parcel());
        (slow.Capacity, delivered is null).ShouldBe((1, false));
    }

    [Fact]
    public void AReferenceEndsWhenItsObjectGoesBack()
    {
        var pool = new ObjectPool<Parcel>(1);
        var parcel = pool.Allocate();
        var before = new PooledRef<Parcel>(parcel);
        before.item.ShouldBeSameAs(parcel);

        pool.Free(parcel);
        pool.Allocate().ShouldBeSameAs(parcel);
        before.item.ShouldBeNull();
        ((bool)before, before.IsNotReallyNull()).ShouldBe((false, true));
        PooledRefTable.MakePooledRef(parcel).item.ShouldBeSameAs(parcel);
        default(PooledRef<Parcel>).GetHashCode().ShouldBe(0);
    }

    [Fact]
    public void AnObjectReturnedTwiceIsReusedOnce()
    {
        var growing = new ObjectPool<Parcel>(1);
        var constant = new FixedObjectPool<Parcel>(1);
        Parcel first = growing.Allocate(),
            second = constant.Allocate()!;
        constant.Allocate().ShouldBeNull();
        for (var i = 0; i < 2; i++)
        {
            growing.Free(first);
            constant.Free(second);
        }
        (growing.Available, constant.Available, first.Resets, second.Resets).ShouldBe((1, 1, 2, 1));
        Lines.ShouldBe(["Error: Item is already in the pool", "Error: Item is already in the pool"]);
    }

    [Theory]
    [InlineData(0, 8, 8, 2)]
    [InlineData(0, 12, 12, 0)]
    [InlineData(9, 2, 9, 1)]
    public void AResizeNeverDropsRentedObjects(int lentOut, int asked, int capacity, int dropped)
    {
        var pool = new BaseObjectPool<Parcel>(() => new Parcel(), 10);
        for (var i = 0; i < lentOut; i++)
            pool.Allocate();
        var deleted = new List<Parcel>();
        pool.Resize(asked, deleted);
        (pool.Capacity, pool.Used, deleted.Count).ShouldBe((capacity, lentOut, dropped));
    }
}
