public class ArrayExtTests
{
    [Fact]
    public void SubArrayCopiesOnlyWhenItMust()
    {
        int[] array = [1, 2, 3];
        array.SubArray(0, 3, alwaysCopy: false).ShouldBeSameAs(array);
        array.SubArray(0, 3, alwaysCopy: true).ShouldNotBeSameAs(array);
        array.SubArray(1, 2, alwaysCopy: false).ShouldBe([2, 3]);
        array.SubArray(7, 0, alwaysCopy: true).ShouldBeEmpty();
    }
}
