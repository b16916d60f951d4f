namespace Tarvel;

/// <summary>
/// The arguments of a remote call, in order. They keep their types, so numbers are not boxed and a buffered or relayed call can
/// still write them.
/// </summary>
public abstract class Arguments
{
    public abstract void Write(NetworkWriter writer);

    public static Arguments Of(object?[] values) => new Boxed(values);

    public static Arguments Of<T1>(T1 first) => new One<T1>(first);

    public static Arguments Of<T1, T2>(T1 first, T2 second) => new Two<T1, T2>(first, second);

    public static Arguments Of<T1, T2, T3>(T1 first, T2 second, T3 third) => new Three<T1, T2, T3>(first, second, third);

    private static void Write<T>(T value, NetworkWriter writer) => NetworkInternal.Serialise(value, writer);

    private sealed class Boxed(object?[] values) : Arguments
    {
        public override void Write(NetworkWriter writer)
        {
            foreach (var value in values)
                NetworkInternal.SerialiseObject(value, writer);
        }
    }

    private sealed class One<T1>(T1 first) : Arguments
    {
        public override void Write(NetworkWriter writer) => Write(first, writer);
    }

    private sealed class Two<T1, T2>(T1 first, T2 second) : Arguments
    {
        public override void Write(NetworkWriter writer)
        {
            Write(first, writer);
            Write(second, writer);
        }
    }

    private sealed class Three<T1, T2, T3>(T1 first, T2 second, T3 third) : Arguments
    {
        public override void Write(NetworkWriter writer)
        {
            Write(first, writer);
            Write(second, writer);
            Write(third, writer);
        }
    }
}
