using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The proof of a platform sign-in that a client sends with its login. An instance of this class itself means no sign-in.</summary>
public class ThirdPartyAuthData(ThirdPartyAuthType type = ThirdPartyAuthType.NONE)
{
    public ThirdPartyAuthType Type { get; set; } = type;

    /// <summary>Reads a sign-in from a login, and checks that it was issued for this game.</summary>
    /// <exception cref="IOException">The type is unknown, or the sign-in belongs to another application.</exception>
    public static ThirdPartyAuthData Deserialise(
        NetworkReader reader,
        string? expectedIosBundleId,
        string? expectedOSXBundleId,
        string? expectedAndroidServerClientId
    )
    {
        var type = (ThirdPartyAuthType)reader.ReadInt32();
        switch (type)
        {
            case ThirdPartyAuthType.NONE:
                return new ThirdPartyAuthData();

            case ThirdPartyAuthType.GAME_CENTER_IOS
            or ThirdPartyAuthType.GAME_CENTER_OSX:
                var gameCenter = new GameCenterAuthData(type);
                gameCenter.DeserialiseDerived(reader);
                if (gameCenter.Available)
                    gameCenter.ValidateBundleId(type == ThirdPartyAuthType.GAME_CENTER_IOS ? expectedIosBundleId : expectedOSXBundleId);
                return gameCenter;

            case ThirdPartyAuthType.GOOGLE_PLAY:
                var googlePlay = new GooglePlayAuthData();
                googlePlay.DeserialiseDerived(reader);
                if (googlePlay.Available)
                    googlePlay.ValidateServerClientId(expectedAndroidServerClientId);
                return googlePlay;

            default:
                throw new IOException($"Unknown ThirdPartyAuthType in ThirdPartyAuthData.Deserialise(): {(int)type}");
        }
    }

    public virtual void Serialise(NetworkWriter writer) => writer.Write((int)Type);

    /// <summary>Adds the members that the authentication service expects.</summary>
    public virtual void SerialiseToJson(JObject target) => target["type"] = (int)Type;
}
