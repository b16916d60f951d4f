/// <summary>Accepts a login that holds <see cref="Password"/>, and answers every login at once.</summary>
public sealed class PasswordLoginHandler : NetworkLoginHandler
{
    public const string Password = "welcome";

    public override void HandleLogin(NetworkConnection connection, NetworkReader reader, Action<NetworkLoginResult> onResult)
    {
        if (reader.ReadString() == Password)
            NetworkServer.Instance.CreateNetworkEntityForPlayer(connection, null);
        onResult(new EmptyResult());
    }

    private sealed class EmptyResult : NetworkLoginResult
    {
        public void Serialise(NetworkWriter writer) { }

        public void Deserialise(NetworkReader reader) { }
    }
}
