using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Semver;
using Tarvel.Infrastructure;

/// <summary>
/// Gives the game's assets their network ids. An id is a position, so server and client need the same content. They compare a
/// fingerprint of it at the login, which also covers how their code calls each other.
/// </summary>
public sealed class NetworkScriptableObjectProvider : Component
{
    private const int FingerprintBytes = 4;
    private const string FingerprintPrefix = "assets-";

    /// <summary>The remote calls and synchronised containers of the game, with their types. A test's own are not listed.</summary>
    internal static readonly Lazy<string> Protocol = new(static () =>
        string.Join(
            '\n',
            KnownTypes
                .ThatAre<NetworkBehaviour>()
                .Where(static half => half.Assembly.GetName().Name is "Net" or "Services" or "Game")
                .SelectMany(static half => NetworkBehaviour.ListSignatures(half).Select(signature => $"{half} {signature}"))
                .Order(StringComparer.Ordinal)
        )
    );

    /// <summary>A hash of which asset has which id, of the card files and of the protocol. All builds of a commit share it.</summary>
    private static string Fingerprint => FingerprintPrefix + World.Current.Get<Registration>().Fingerprint;

    /// <summary>Appends this content's fingerprint to a version, as build metadata.</summary>
    public static string AddFingerprint(string? version) => version + (version?.Contains('+') == true ? '.' : '+') + Fingerprint;

    /// <summary>False if a client's version shows that its content or its protocol differs.</summary>
    public static bool HasSameContent(SemVersion clientVersion) =>
        clientVersion.MetadataIdentifiers.All(static part =>
            !part.Value.StartsWith(FingerprintPrefix, StringComparison.Ordinal) || part.Value == Fingerprint
        );

    /// <summary>A process that has both roles registers once. A mistake in the content ends it, because every login would fail.</summary>
    protected override void OnCreated()
    {
        try
        {
            World.Get<Registration>();
        }
        catch (TargetInvocationException exception)
        {
            var cause = exception.InnerException!; // what the constructor threw
            World.Application.Fail(cause is InvalidDataException ? cause.Message : cause.ToString());
        }
    }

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
            var text = new StringBuilder();
            foreach (var collection in ListCollections())
            {
                NetworkScriptableObjectRegistry.Instance.RegisterScriptableObjects(collection);
                text.AppendJoin('\t', collection.Select(static asset => asset.Name)).Append('\n');
            }
            text.Append(CardsAsset.Instance.FilesHash).Append('\n').Append(Protocol.Value);
            Fingerprint = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())), 0, FingerprintBytes);
        }

        public string Fingerprint { get; }
    }
}
