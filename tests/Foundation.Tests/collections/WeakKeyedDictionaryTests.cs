using System.Runtime.CompilerServices;

public class WeakKeyedDictionaryTests
{
    private sealed record Name(string Text);

    [Fact]
    public void KeysAreComparedByIdentity()
    {
        Name first = new("same"),
            second = new("same");
        var table = new WeakKeyedDictionary<Name, int> { [first] = 1, [second] = 2 };
        (table[first], table[second]).ShouldBe((1, 2));
        Should
            .Throw<ArgumentException>(() => table.Add(first, 3))
            .Message.ShouldBe("An element with the same key already exists in the dictionary.");
        table.Remove(first).ShouldBeTrue();
        table.ContainsKey(first).ShouldBeFalse();
        table.Remove(first).ShouldBeFalse();
    }

    [Fact]
    public void ATableKeepsNoKeyAlive()
    {
        var table = new WeakKeyedDictionary<Name, Name>();
        var key = AddForgotten(table);
        GC.Collect();
        key.TryGetTarget(out _).ShouldBeFalse();
        GC.KeepAlive(table);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference<Name> AddForgotten(WeakKeyedDictionary<Name, Name> table)
    {
        var key = new Name("gone");
        table.Add(key, key); // not even a value that holds its own key
        return new WeakReference<Name>(key);
    }
}
