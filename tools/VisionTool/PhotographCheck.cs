using System.Globalization;
using System.Xml.Linq;

namespace VisionTool;

/// <summary>Finds the wall of OpenCV's sample photograph graf1.png in graf3.png, and compares with their published homography.</summary>
internal static class PhotographCheck
{
    private const float MaxErrorPixels = 3;
    private const int GridPixels = 20;
    private const int FeatureCount = 1500;

    /// <param name="folder">Holds the two photographs and H1to3p.xml.</param>
    public static int Run(string folder)
    {
        using var world = new World();
        using var current = world.Enter();
        world.Log.Written += static (_, text, _) => Console.Error.WriteLine(text);

        var wall = RgbaImage.Load(Path.Combine(folder, "graf1.png"));
        var photograph = RgbaImage.Load(Path.Combine(folder, "graf3.png"));
        if (Find(wall, photograph) is not { } found)
        {
            Console.WriteLine("The wall was not found");
            return 1;
        }

        var errors = MeasureErrors(wall, photograph, found, ReadHomography(Path.Combine(folder, "H1to3p.xml")));
        var picture = Path.GetFullPath("artifacts/vision/photograph.png");
        OutlinePicture.Draw(photograph, new Outline(found, new Vector2(wall.Width, wall.Height)), "graf1");
        photograph.SavePng(picture);
        Console.WriteLine(picture);
        Console.WriteLine($"mean_error_px: {errors.Average():0.00}");
        Console.WriteLine($"max_error_px: {errors.Max():0.00}");
        return errors.Max() <= MaxErrorPixels ? 0 : 1;
    }

    private static Homography? Find(RgbaImage picture, RgbaImage photograph)
    {
        var engine = new VexilV();
        engine.Create();
        var recognition = engine.EnableModule<Recognition2d>(ModuleType.RECOGNITION2D);
        var whole = new TargetFeatures.Region(new Rect(0, 0, 1, 1), FeatureCount);
        Target2d.FromPicture("graf1", picture, whole).ProvideToRecognition2d(recognition);

        // Recognition does not use the lens parameters.
        engine.ProvideInputFrame(
            FrameFormat.RGBA8,
            photograph.Pixels,
            photograph.Width,
            photograph.Height,
            VexilCam.ImageOrigin.TOP_LEFT,
            horizontallyMirrored: false,
            cameraFocalLength: 1,
            cameraSensorWidth: 1,
            cameraSensorHeight: 1,
            captureTimestamp: 0,
            sensorData: default
        );
        recognition.NotifyTracking2dFinished();
        recognition.LockResults();
        Homography? found = recognition.CountInstancesInInput() > 0 ? recognition.GetInstanceInInput(0).homography : null;
        recognition.UnlockResults();
        engine.Destroy();
        return found;
    }

    /// <summary>On a grid over the part of the picture that the photograph shows.</summary>
    private static List<float> MeasureErrors(RgbaImage picture, RgbaImage photograph, Homography found, Homography truth)
    {
        var frame = new Rect(0, 0, photograph.Width, photograph.Height);
        var errors = new List<float>();
        for (var y = 0; y <= picture.Height; y += GridPixels)
        for (var x = 0; x <= picture.Width; x += GridPixels)
        {
            var expected = truth.PerspectiveTransform(new Vector2(x, y));
            if (frame.Contains(expected))
                errors.Add(Vector2.Distance(expected, found.PerspectiveTransform(new Vector2(x, y))));
        }
        return errors;
    }

    // The file counts from the centre of the first pixel, and we from its corner.
    private static Homography ReadHomography(string path)
    {
        var text = XDocument.Load(path).Descendants("data").Single().Value;
        var h = text.Split([' ', '\t', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries)
            .Select(static number => double.Parse(number, CultureInfo.InvariantCulture))
            .ToArray();
        var half = new Vector2(0.5f);
        return Homography.Translation(half)
            * new Homography(h[0], h[1], h[2], h[3], h[4], h[5], h[6], h[7], h[8])
            * Homography.Translation(-half);
    }
}
