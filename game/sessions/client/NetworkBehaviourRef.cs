using System.Diagnostics.CodeAnalysis;

/// <summary>Finds a client half of the logged-in player. A screen can keep it across logins.</summary>
public sealed class NetworkBehaviourRef<T>
    where T : Component
{
    private T? value;

    /// <summary>Null while the player is offline.</summary>
    public T? Value
    {
        get
        {
            if (value != null)
                return value;
            if (Client.User is not { IsOnline: true } user)
                return null;
            value = user.OnlineUser.Object.Get<T>();
            return value;
        }
    }

    [MemberNotNullWhen(true, nameof(Value))]
    public bool IsAvailable => Value != null;
}
