using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>A Game Center sign-in, on iOS or macOS.</summary>
public sealed class GameCenterAuthData(ThirdPartyAuthType type) : ThirdPartyAuthData(type)
{
    public GameCenterAuthData(
        ThirdPartyAuthType type,
        string gameCenterID,
        string gameCenterDisplayName,
        GameCenterApple.SignedIdentityResult signedIdentity
    )
        : this(type)
    {
        GameCenterID = gameCenterID;
        GameCenterDisplayName = gameCenterDisplayName;
        SignedIdentity = signedIdentity;
    }

    /// <summary>False if the platform gave no usable sign-in. The other properties are null then.</summary>
    [MemberNotNullWhen(true, nameof(SignedIdentity))]
    public bool Available => SignedIdentity is not null;

    public string? GameCenterID { get; private set; }

    public string? GameCenterDisplayName { get; private set; }

    public GameCenterApple.SignedIdentityResult? SignedIdentity { get; private set; }

    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        writer.Write(Available);
        if (!Available)
            return;
        writer.Write(GameCenterID);
        writer.Write(GameCenterDisplayName);
        writer.Write(SignedIdentity.publicKeyURL);
        writer.WriteBytesFull(SignedIdentity.signature);
        writer.WriteBytesFull(SignedIdentity.salt);
        writer.Write(SignedIdentity.timestamp);
        writer.Write(SignedIdentity.bundleID);
    }

    /// <summary>Reads what follows the type.</summary>
    public void DeserialiseDerived(NetworkReader reader)
    {
        if (!reader.ReadBoolean())
            return;
        GameCenterID = reader.ReadString();
        GameCenterDisplayName = reader.ReadString();
        SignedIdentity = new GameCenterApple.SignedIdentityResult(
            publicKeyURL: reader.ReadString(),
            signature: reader.ReadBytesAndSize(),
            salt: reader.ReadBytesAndSize(),
            timestamp: reader.ReadUInt64(),
            bundleID: reader.ReadString()
        );
    }

    public override void SerialiseToJson(JObject target)
    {
        base.SerialiseToJson(target);
        target["available"] = Available;
        if (!Available)
            return;
        target["gameCenterId"] = GameCenterID;
        target["publicKeyUrl"] = SignedIdentity.publicKeyURL;
        target["signature"] = Convert.ToBase64String(SignedIdentity.signature);
        target["salt"] = Convert.ToBase64String(SignedIdentity.salt);
        target["timestamp"] = SignedIdentity.timestamp;
        target["bundleId"] = SignedIdentity.bundleID;
    }

    /// <exception cref="IOException">The identity was signed for another application.</exception>
    public void ValidateBundleId(string? expectedBundleId)
    {
        var bundleId = SignedIdentity?.bundleID;
        if (bundleId != expectedBundleId)
            throw new IOException($"Bundle identifier provided by client does not match, got: {bundleId} expected: {expectedBundleId}");
    }
}
