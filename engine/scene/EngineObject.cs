namespace Engine;

/// <summary>
/// What a world can destroy while others still hold a reference to it. A destroyed object equals null, so a
/// completion that arrives late asks <c>if (card != null)</c> and is right; <c>card is null</c> is the plain
/// reference test and still sees the object.
/// </summary>
public abstract class EngineObject
{
    public bool IsDestroyed { get; private protected set; }

    public static bool operator ==(EngineObject? left, EngineObject? right)
    {
        if (left is null)
            return right is null || right.IsDestroyed;
        if (right is null)
            return left.IsDestroyed;
        return ReferenceEquals(left, right);
    }

    public static bool operator !=(EngineObject? left, EngineObject? right) => !(left == right);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}
