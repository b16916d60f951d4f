using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>A Google Play Games sign-in.</summary>
public sealed class GooglePlayAuthData() : ThirdPartyAuthData(ThirdPartyAuthType.GOOGLE_PLAY)
{
    public GooglePlayAuthData(string? serverAuthCode, string? serverClientId)
        : this()
    {
        Available = true;
        ServerAuthCode = serverAuthCode;
        ServerClientId = serverClientId;
    }

    /// <summary>False if the platform gave no usable sign-in. The other properties are null then.</summary>
    public bool Available { get; private set; }

    /// <summary>The code that the platform issued for the game's server. Never log it.</summary>
    public string? ServerAuthCode { get; private set; }

    /// <summary>The server for which the code was requested.</summary>
    public string? ServerClientId { get; private set; }

    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        writer.Write(Available);
        if (!Available)
            return;
        writer.Write(ServerAuthCode);
        writer.Write(ServerClientId);
    }

    /// <summary>Reads what follows the type.</summary>
    public void DeserialiseDerived(NetworkReader reader)
    {
        Available = reader.ReadBoolean();
        if (!Available)
            return;
        ServerAuthCode = reader.ReadString();
        ServerClientId = reader.ReadString();
    }

    public override void SerialiseToJson(JObject target)
    {
        base.SerialiseToJson(target);
        target["available"] = Available;
        if (!Available)
            return;
        target["serverAuthCode"] = ServerAuthCode;
        target["serverClientId"] = ServerClientId;
    }

    /// <exception cref="IOException">The code was requested for another server.</exception>
    public void ValidateServerClientId(string? expected)
    {
        if (ServerClientId != expected)
            throw new IOException($"Server Client ID provided by the client does not match.  Got {ServerClientId} and expected {expected}");
    }
}
