using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

/// <summary>
/// Packs folders into bundles, named by the hash of their content, and lays them out twice: "server" is the root of a
/// content server, which any static web server can be; "program" is what comes with the game.
/// </summary>
public static class BundleBuilder
{
    private const string AuthoredIndex = "bundles.json";

    /// <param name="source">One folder for each bundle; what "bundles.json" beside them says of a bundle goes into the index.</param>
    /// <param name="builds">Who is pointed to this index: target/subtarget/language/version.</param>
    public static VexilFSIndex Build(string source, string output, params IEnumerable<string> builds)
    {
        string server = Path.Combine(output, "server"),
            program = Path.Combine(output, "program");
        var index = new VexilFSIndex(null);
        var authored = ReadAuthored(Path.Combine(source, AuthoredIndex));
        foreach (var folder in Directory.GetDirectories(source).Order(StringComparer.Ordinal))
        {
            var name = Path.GetFileName(folder);
            var bundle = AssetBundle.Pack(folder);
            var entry = authored.GetValueOrDefault(name, BuiltIn) with { Hash = HashOf(bundle), Size = bundle.Length };
            index.assetBundles.Add(name, entry);
            Write(Path.Combine(server, "bundles", name, entry.Hash), bundle);
            if (entry.InAppBundle)
                WriteWithHash(Path.Combine(program, "Bundles", name), bundle, entry.Hash);
        }
        foreach (var name in authored.Keys)
            if (!index.assetBundles.ContainsKey(name))
                throw new InvalidDataException($"{AuthoredIndex} names '{name}', but there is no such folder");

        var content = Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(index));
        var hash = HashOf(content);
        Write(Path.Combine(server, "index", hash), content);
        WriteWithHash(Path.Combine(program, "vexilfs-index.json"), content, hash);
        foreach (var build in builds)
            Write(
                Path.Combine(server, "index-pointer", build),
                Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(new { BuildVersion = build.Split('/')[^1], IndexHash = hash }))
            );
        return index;
    }

    private static VexilFSIndexEntry BuiltIn => new("", 0, InAppBundle: true, VexilFSDownloadMode.ON_DEMAND, 0, null);

    private static Dictionary<string, VexilFSIndexEntry> ReadAuthored(string path) =>
        File.Exists(path) ? JsonConvert.DeserializeObject<Dictionary<string, VexilFSIndexEntry>>(File.ReadAllText(path))! : [];

    private static string HashOf(byte[] content) => Convert.ToHexStringLower(SHA256.HashData(content));

    private static void WriteWithHash(string path, byte[] content, string hash)
    {
        Write(path, content);
        Write(path + ".hash", Encoding.UTF8.GetBytes(hash));
    }

    private static void Write(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, content);
    }
}
