using System.Globalization;
using OpenCvSharp;
using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>Renders a room as a moving camera would see it. The scene knows the camera's true path.</summary>
public sealed class RoomSource(RoomScene scene) : IFrameSource
{
    public const float FieldOfView = 60;
    public const string PictureListName = "rgb.txt";
    public const string GroundTruthName = "groundtruth.txt";

    private const float NearMetres = 0.05f;

    private static readonly SKColor Darkness = new(14, 10, 10);

    private readonly LensEffects lensEffects = new();
    private int fps = 30;

    /// <summary>May be replaced while the camera runs.</summary>
    public RoomScene Scene { get; set; } = scene;

    public string Name => "Room";

    public bool IsAvailable => true;

    public float HorizontalFieldOfView => FieldOfView;

    public bool Open(PresetCaptureFormat format)
    {
        fps = format.fps;
        return true;
    }

    public bool TryRead(double seconds, RgbaImage frame)
    {
        var current = Scene;
        var camera = CameraIntrinsics.FromFieldOfView(frame.Width, frame.Height, FieldOfView);
        frame.Draw(canvas =>
        {
            canvas.Clear(Darkness);
            if (current.PoseAt(seconds) is not { } pose)
                return;
            foreach (var panel in current.Panels)
                DrawPanel(canvas, panel, new View(pose, camera));
        });
        lensEffects.Apply(frame, current.Lens, (long)Math.Round(seconds * fps));
        return true;
    }

    public void Close() { }

    /// <summary>Writes pictures and the true path into a folder, as <see cref="TUMDataLoader"/> reads them.</summary>
    public void WriteDataset(string folder, PresetCaptureFormat format, double seconds)
    {
        Directory.CreateDirectory(Path.Combine(folder, "rgb"));
        Open(format);
        var frame = new RgbaImage(format.width, format.height);
        List<string> pictures = ["# timestamp filename"];
        List<string> path = ["# timestamp tx ty tz qx qy qz qw"];
        var frameCount = (int)Math.Round(seconds * fps);

        // The path has one reading more, since a reader finds no pose for the time of its last one.
        for (var i = 0; i <= frameCount; i++)
        {
            var time = (double)i / fps;
            var stamp = time.ToString("0000.000000", CultureInfo.InvariantCulture);
            if (Scene.PoseAt(time) is var (at, turn))
                path.Add(
                    FormattableString.Invariant($"{stamp} {at.X:F6} {at.Y:F6} {at.Z:F6} {turn.X:F6} {turn.Y:F6} {turn.Z:F6} {turn.W:F6}")
                );
            if (i == frameCount)
                break;
            TryRead(time, frame);
            using var rgba = frame.AsMat();
            using var bgr = rgba.CvtColor(ColorConversionCodes.RGBA2BGR);
            File.WriteAllBytes(Path.Combine(folder, "rgb", $"{stamp}.png"), bgr.ImEncode(".png"));
            pictures.Add($"{stamp} rgb/{stamp}.png");
        }
        File.WriteAllLines(Path.Combine(folder, PictureListName), pictures);
        File.WriteAllLines(Path.Combine(folder, GroundTruthName), path);
    }

    private static void DrawPanel(SKCanvas canvas, RoomPanel panel, View view)
    {
        var (picture, corner, right, down) = panel;
        var isFacingCamera = Vector3.Dot(Vector3.Cross(right, down), corner - view.Pose.Position) > 0;
        var outline = ClipToNearPlane([corner, corner + right, corner + right + down, corner + down], view.Pose);
        if (!isFacingCamera || outline.Count < 3)
            return;

        var origin = ToHomogeneousPixel(view.Pose.ToCamera(corner), view.Camera);
        var byX = (ToHomogeneousPixel(view.Pose.ToCamera(corner + right), view.Camera) - origin) / picture.Width;
        var byY = (ToHomogeneousPixel(view.Pose.ToCamera(corner + down), view.Camera) - origin) / picture.Height;
        var toFrame = new SKMatrix(byX.X, byY.X, origin.X, byX.Y, byY.Y, origin.Y, byX.Z, byY.Z, origin.Z);
        using var shader = picture.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear),
            toFrame
        );
        using var paint = new SKPaint { IsAntialias = true, Shader = shader };
        using var builder = new SKPathBuilder();
        builder.AddPoly([.. outline.Select(view.Project).Select(static pixel => new SKPoint(pixel.X, pixel.Y))]);
        using var path = builder.Detach();
        canvas.DrawPath(path, paint);
    }

    private static Vector3 ToHomogeneousPixel(Vector3 inCamera, CameraIntrinsics camera)
    {
        var (focalX, focalY, centreX, centreY) = camera;
        return new Vector3(focalX * inCamera.X + centreX * inCamera.Z, focalY * inCamera.Y + centreY * inCamera.Z, inCamera.Z);
    }

    private static List<Vector3> ClipToNearPlane(Vector3[] polygon, CameraPose pose)
    {
        var clipped = new List<Vector3>();
        for (var i = 0; i < polygon.Length; i++)
        {
            var next = polygon[(i + 1) % polygon.Length];
            var depth = pose.ToCamera(polygon[i]).Z - NearMetres;
            var nextDepth = pose.ToCamera(next).Z - NearMetres;
            if (depth > 0)
                clipped.Add(polygon[i]);
            if ((depth > 0) != (nextDepth > 0))
                clipped.Add(Vector3.Lerp(polygon[i], next, depth / (depth - nextDepth)));
        }
        return clipped;
    }
}
