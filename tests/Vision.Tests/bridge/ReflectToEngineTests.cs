/// <summary>
/// Drives the operand stack of ReflectToEngine as a caller would: push a type or target, push the
/// arguments, then call a member by name. The tests read Operands and the logged Problems to see
/// what a call consumed, left behind or refused. The last test uses the reflection helpers directly
/// on a small class hierarchy.
/// </summary>
public class ReflectToEngineTests : VisionTest
{
    private readonly ReflectToEngine bridge;

    public ReflectToEngineTests()
    {
        ReflectToEngine.Init();
        bridge = ReflectToEngine.Instance!;
    }

    [Fact]
    public void APopOfTheWrongTypeLeavesTheValue()
    {
        bridge.PushInt(1);
        bridge.PushInt(2);
        bridge.PopInt().ShouldBe(2);
        // The 1 left on the stack is an int, so this pop yields 0, logs one problem and keeps the
        // value.
        bridge.PopFloat().ShouldBe(0);
        bridge.Operands.ShouldBe([1]);
        Problems.ShouldHaveSingleItem();
    }

    [Fact]
    public void ConstructsCallsAndIndexesByName()
    {
        bridge.PushType("System.Text.StringBuilder");
        bridge.PushString("card");
        bridge.New(1, wantResult: false);
        var builder = bridge.Operands.ShouldHaveSingleItem();
        bridge.PushInt(3);
        bridge.Set("Length");
        builder!.ToString().ShouldBe("car");

        bridge.PushType("Tarvel.YUVUtils");
        bridge.PushInt(3);
        bridge.PushInt(3);
        bridge.InvokeMethod("getNV21ByteSize", 2, wantResult: true);
        // 3 * 3 * 3 / 2 is 13 in whole numbers.
        bridge.PopInt().ShouldBe(13);

        bridge.PushType("System.Collections.BitArray");
        bridge.PushType("System.Int32");
        bridge.Get("MaxValue");
        bridge.PopInt().ShouldBe(int.MaxValue);
        bridge.PushInt(8);
        bridge.New(1, wantResult: true);
        var bits = (System.Collections.BitArray)bridge.Operands[^1]!;
        bridge.PushInt(3);
        bridge.PushBool(true);
        bridge.SetIndexed(1);
        bits[3].ShouldBeTrue();

        bridge.PushString("abc");
        bridge.PushInt(1);
        bridge.GetIndexed(1);
        // The lone 'b' also shows that the calls before it took their targets and arguments off
        // the stack.
        bridge.Operands.ShouldBe(['b']);
        Problems.ShouldBeEmpty();
    }

    [Fact]
    public void ErrorsAreLoggedAndNotRethrown()
    {
        bridge.PushType("Nothing");
        bridge.Get("x");
        bridge.InvokeMethod("x", 5, wantResult: true);
        bridge.Operands.ShouldBeEmpty();
        Problems.Count.ShouldBe(3);
        Problems[0].ShouldBe("No such type: Nothing");
    }

    [Fact]
    public void LookupsReachPrivateMembersOfBaseClassesAndRefuseAmbiguity()
    {
        var derived = new Derived();
        derived.RSet("secret", 5);
        derived.RGet("secret").ShouldBe(5);
        derived.RInvoke("Pick", "text").ShouldBe(5);
        // A null fits both the string and the Uri overload, so the lookup throws instead of
        // picking one.
        Should
            .Throw<InvalidOperationException>(() => derived.RInvoke("Pick", [null]))
            .Message.ShouldEndWith("contains multiple instance methods called Pick matching these arguments");
    }

    private class Base
    {
        private readonly int secret = 1;

        public int Pick(string text) => secret;

        public int Pick(Uri address) => -secret;
    }

    private sealed class Derived : Base;
}
