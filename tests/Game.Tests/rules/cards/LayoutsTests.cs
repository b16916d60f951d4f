public class LayoutsTests
{
    [Fact]
    public void ArgumentsDoNotOverlap()
    {
        foreach (var type in Enum.GetValues<EffectType>())
            Check(type, Layouts.Of(type, BespokeEffectType.None));
        foreach (var type in Enum.GetValues<BespokeEffectType>())
            Check(type, Layouts.Of(EffectType.Bespoke, type));
        foreach (var type in Enum.GetValues<TriggerType>())
            Check(type, Layouts.Of(type));
        foreach (var type in Enum.GetValues<ConditionType>())
            Check(type, Layouts.Of(type));

        static void Check(Enum type, Argument[] layout) =>
            layout.SelectMany(SlotsOf).ShouldBeUnique($"Two arguments of {type} share a slot. A Number takes two.");
    }

    private static IEnumerable<int> SlotsOf(Argument argument)
    {
        yield return argument.Slot;
        if (argument.Kind is ArgumentKind.Amount or ArgumentKind.BareAmount or ArgumentKind.Elements)
            yield return argument.Slot + 1;
        if (argument.Kind == ArgumentKind.Comparison)
            yield return argument.ReferenceSlot;
        if (argument.OtherSlot >= 0)
            yield return argument.OtherSlot;
    }
}
