using System.Runtime.CompilerServices;

namespace Screenshots;

/// <summary>
/// Compares screenshots with approved ones, which are in the folder "pictures" beside the test. <c>tools/gallery approve</c> puts
/// new ones there.
/// </summary>
public static class ApprovedScreenshot
{
    /// <summary>Throws when the picture is new or looks different. The message says where to look.</summary>
    public static void Check(PixelTexture taken, string name, int toleratedPixels = 0, [CallerFilePath] string test = "")
    {
        var folder = Path.Combine(Path.GetDirectoryName(test)!, "pictures");
        var root = Root(folder);
        var waiting = Path.Combine(root, "artifacts", "pictures", Path.GetRelativePath(root, folder));
        var approvedFile = Path.Combine(folder, name + ".png");
        var takenFile = Path.Combine(waiting, name + ".png");
        var differenceFile = Path.Combine(waiting, name + ".difference.png");
        PictureFile.Save(Quantise(taken), takenFile);
        File.Delete(differenceFile);
        if (!File.Exists(approvedFile))
            throw new ScreenshotException(
                $"Nobody has approved '{name}' yet. Look at {takenFile}, then run tools/gallery approve \"{name}\""
            );

        var comparison = new Comparison(PictureFile.Load(approvedFile), taken);
        if (comparison.IsSame || comparison.Count <= toleratedPixels)
        {
            File.Delete(takenFile); // tools/gallery approve takes every picture that is left
            return;
        }
        PictureFile.Save(comparison.Show(), differenceFile);
        throw new ScreenshotException(
            $"'{name}' looks different in {comparison.Count} pixels within {comparison.Area}. Look at {differenceFile}; if it is better now, run tools/gallery approve \"{name}\""
        );
    }

    /// <summary>
    /// Quantises the colours invisibly. That cuts the file size to a third, which matters because every version stays in the
    /// repository.
    /// </summary>
    private static PixelTexture Quantise(PixelTexture picture)
    {
        var coarse = new PixelTexture(picture.Width, picture.Height);
        for (var i = 0; i < coarse.Pixels.Length; i++)
        {
            var (r, g, b, _) = picture.Pixels[i];
            coarse.Pixels[i] = new Color32(Step(r), Step(g), Step(b));
        }
        return coarse;

        static byte Step(byte channel) => (byte)Math.Min(255, (channel + 4) / 8 * 8);
    }

    private static string Root(string folder)
    {
        for (var above = new DirectoryInfo(folder); above is not null; above = above.Parent)
            if (File.Exists(Path.Combine(above.FullName, "Directory.Packages.props")))
                return above.FullName;
        throw new DirectoryNotFoundException($"{folder} lies in no copy of the project");
    }
}

public sealed class ScreenshotException(string message) : Exception(message);
