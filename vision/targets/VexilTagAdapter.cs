/*
 * Turns the JSON description of a batch into targets and loads the files of each. A category first
 * becomes a target with sizes only; then keypoints, descriptors and image are loaded in a chain,
 * each load started by the callback of the one before. The callbacks fill the same target object,
 * which reaches onReadTarget only after the image step. File names come from the JSON, so they are
 * resolved and checked against the batch folder before the first load.
 */
using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>Reads a card-data batch: a folder with "clientcarddata.json" and, in "categories", three files for each card.</summary>
public static class VexilTagAdapter
{
    private static readonly Logger logger = Logging.GetLogger(typeof(VexilTagAdapter));

    /// <summary>Returns at once. The targets arrive in later frames, in the order in which their files were read.</summary>
    public static void loadBatch(
        string directory,
        ReadTargetDelegate onReadTarget,
        float targetPixelsPerRealWorldMetre,
        float targetPixelsPerInGameWorldUnit
    )
    {
        var path = Path.Combine(directory, "clientcarddata.json");
        AsyncLoader.LoadAsset(
            path,
            json =>
            {
                var description = SimpleJsonLoader.ParseJObject(json ?? throw new IOException($"Missing client data JSON file: {path}"));
                var categories = description["categories"] as JObject ?? throw new JsonException($"{path} has no object \"categories\"");
                // A category that has "otherBatchId" is skipped, even if its value is a JSON null,
                // because the indexer then returns a token and not a null reference.
                foreach (var (name, category) in categories)
                    if (category!["otherBatchId"] is null)
                        LoadFiles(ReadCategory(name, category), category, directory, onReadTarget);
            }
        );

        Target2d ReadCategory(string name, JToken category)
        {
            // The cast accepts a JSON number as well as a string; a missing size makes Parse throw
            // a FormatException.
            var width = int.Parse((string?)category["imageWidth"] ?? "", CultureInfo.InvariantCulture);
            var height = int.Parse((string?)category["imageHeight"] ?? "", CultureInfo.InvariantCulture);
            var keypointCount =
                (int?)category["briskKeyPointCount"]
                ?? throw new IOException($"Invalid client data JSON file - category does not contain keypoint data: {path}");
            // Both scales are divisors: 500 pixels at 1000 pixels per metre give a width of 0.5.
            // The two arrays stay null until LoadFiles fills them.
            return new Target2d
            {
                Name = name,
                PixelWidth = width,
                PixelHeight = height,
                RealWorldWidth = width / targetPixelsPerRealWorldMetre,
                RealWorldHeight = height / targetPixelsPerRealWorldMetre,
                InGameWidth = width / targetPixelsPerInGameWorldUnit,
                InGameHeight = height / targetPixelsPerInGameWorldUnit,
                BriskKeypointCount = keypointCount,
                BriskKeypoints = null,
                BriskDescriptors = null,
            };
        }
    }

    private static void LoadFiles(Target2d target, JToken category, string directory, ReadTargetDelegate onReadTarget)
    {
        // The three paths are resolved before anything is loaded, so a refused target starts no
        // load and is never reported.
        var keypointsPath = PathOf("briskKeyPoints");
        var descriptorsPath = PathOf("briskDescriptor");
        var imagePath = PathOf("lowResImage");
        if (keypointsPath is null || descriptorsPath is null || imagePath is null)
        {
            logger.LogError($"Target '{target.Name}' is refused: it names a symbolic link, or a file outside its batch");
            return;
        }
        AsyncLoader.LoadBinaryAsset(keypointsPath, OnKeypoints);

        void OnKeypoints(byte[]? bytes)
        {
            target.BriskKeypoints = bytes;
            AsyncLoader.LoadBinaryAsset(descriptorsPath, OnDescriptors);
        }

        void OnDescriptors(byte[]? bytes)
        {
            target.BriskDescriptors = bytes;
            // The image is optional: if it is missing, the target is still reported, with an empty
            // array.
            AsyncLoader.LoadBinaryAsset(imagePath, errorIfMissing: false, OnImage);
        }

        void OnImage(byte[]? bytes)
        {
            target.LowResImageData = bytes ?? [];
            onReadTarget(target);
        }

        // Null for a name that leaves the batch's folder, or could leave it through a link.
        string? PathOf(string member)
        {
            var name = (string?)category[member] ?? "";
            // GetFullPath would throw on a null character; returning here refuses just this
            // target.
            if (name.Contains('\0'))
                return null;
            // The closing separator keeps a sibling out: without it, "/data/batch2/x" would pass
            // as inside "/data/batch".
            var batch = Path.TrimEndingDirectorySeparator(Path.GetFullPath(directory)) + Path.DirectorySeparatorChar;
            // Combine drops the folder if the name is rooted, and GetFullPath resolves "..", so
            // the prefix test sees the final place: "../a" stays in the batch, "../../a" does not.
            var file = Path.GetFullPath(Path.Combine(batch, "categories", name));
            return file.StartsWith(batch, StringComparison.Ordinal) && !HasLinkBelow(batch, file) ? file : null;
        }
    }

    /// <summary>Whether a file, or a folder between <paramref name="root"/> and it, is a symbolic link.</summary>
    private static bool HasLinkBelow(string root, string file)
    {
        // Climbs from the file towards the root, which must be a prefix of it. With root "/b/",
        // the walk tests "/b/categories/x" and "/b/categories", then stops at "/b", which is
        // shorter than the root; the batch folder itself is not tested.
        for (var path = file; path.Length > root.Length; path = Path.GetDirectoryName(path)!)
            if (new FileInfo(path).LinkTarget is not null)
                return true;
        return false;
    }
}
