using System.Security.Cryptography;
using System.Text;
using Semver;
using Tarvel.Infrastructure;

/// <summary>Gives the game's assets their network ids. An id is a position, so server and client need the same content.</summary>
public sealed class NetworkScriptableObjectProvider : Component
{
    private const int FingerprintBytes = 4;
    private const string FingerprintPrefix = "assets-";

    /// <summary>A hash of which asset has which id.</summary>
    private static string Fingerprint => FingerprintPrefix + World.Current.Get<Registration>().Fingerprint;

    /// <summary>Appends this content's fingerprint to a version, as build metadata.</summary>
    public static string AddFingerprint(string? version) => version + (version?.Contains('+') == true ? '.' : '+') + Fingerprint;

    /// <summary>False if a client's version shows that it gives the assets other ids.</summary>
    public static bool HasSameContent(SemVersion clientVersion) =>
        clientVersion.MetadataIdentifiers.All(static part =>
            !part.Value.StartsWith(FingerprintPrefix, StringComparison.Ordinal) || part.Value == Fingerprint
        );

    /// <summary>A process that has both roles registers once.</summary>
    protected override void OnCreated() => World.Get<Registration>();

    /// <summary>The five collections. Their order is part of the protocol.</summary>
    private static IEnumerable<IEnumerable<IDataAsset>> ListCollections()
    {
        yield return CardsAsset.Instance.AllCards;
        yield return PayoutCatalog.Instance;
        yield return MissionDatabase.Instance;
        yield return EmoteDatabase.Instance;
        yield return AchievementDatabase.Instance;
    }

    private sealed class Registration
    {
        public Registration()
        {
            var names = new StringBuilder();
            foreach (var collection in ListCollections())
            {
                NetworkScriptableObjectRegistry.Instance.RegisterScriptableObjects(collection);
                names.AppendJoin('\t', collection.Select(static asset => asset.Name)).Append('\n');
            }
            Fingerprint = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(names.ToString())), 0, FingerprintBytes);
        }

        public string Fingerprint { get; }
    }
}
