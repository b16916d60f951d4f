#pragma warning disable IDE0051 // The fields are read by reflection.

public class TypeExtTests
{
#pragma warning disable CS0169, CS0649, CS0108
    private class Root
    {
        private int hidden;
        private int shared;
    }

    private class Leaf : Root
    {
        public int shown;
        public int shared;
    }
#pragma warning restore

    [Fact]
    public void FieldsOfBaseClassesComeFirstPrivateOnesIncluded()
    {
        typeof(Leaf).GetFieldsIncludingInheritedPrivate().Select(field => field.Name).ShouldBe(["hidden", "shared", "shown", "shared"]);
        typeof(Leaf).GetFieldIncludingInheritedPrivate("shared")!.DeclaringType.ShouldBe(typeof(Leaf));
        typeof(Leaf).GetFieldIncludingInheritedPrivate("hidden")!.DeclaringType.ShouldBe(typeof(Root));
        typeof(Leaf).GetFieldIncludingInheritedPrivate("none").ShouldBeNull();
    }
}
