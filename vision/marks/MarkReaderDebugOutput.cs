namespace Tarvel;

/// <summary>
/// For developers: draws each read on the camera's preview. A dot that was found is green and one that is blank orange;
/// white points just outside the target's edge show how well the homography fits.
/// </summary>
public sealed class MarkReaderDebugOutput : Component
{
    private const float MarkerSize = 3;
    private const float CalibrationOffsetPixels = 2.5f;

    private readonly Sprite markGreen = CreateSprite("vexiltag_green", new Color32(40, 255, 80));
    private readonly Sprite markOrange = CreateSprite("vexiltag_orange", new Color32(255, 140, 0));
    private readonly Sprite markWhite = CreateSprite("vexiltag_white", new Color32(255, 255, 255));
    private readonly Dictionary<TrackingId, TrackingData> trackedDebugObjects = [];
    private readonly List<TrackingData> untrackedDebugObjects = [];
    private MarkReader2dBehaviour? markReader;
    private Recognition2dBehaviour? recognition;
    private Tracking2dBehaviour? tracking;

    public bool showRecognitionReads { get; set; } = true;

    public bool showTrackingReads { get; set; }

    /// <summary>Moves a point of a target to just outside its nearest edge.</summary>
    public static Vector2 GetCalibrationPoint(Vector2 point, Vector2 targetSize)
    {
        var (right, bottom) = (targetSize.X - point.X, targetSize.Y - point.Y);
        if (point.X < point.Y && point.X < right && point.X < bottom)
            return point with { X = -CalibrationOffsetPixels };
        if (right < point.Y && right < bottom)
            return point with { X = targetSize.X + CalibrationOffsetPixels };
        return point with { Y = point.Y < bottom ? -CalibrationOffsetPixels : targetSize.Y + CalibrationOffsetPixels };
    }

    protected override void OnUpdate()
    {
        if (markReader is null)
        {
            markReader = MarkReader2dBehaviour.Instance;
            markReader.OnMarksRead += OnMarksRead;
            markReader.OnWillShutDown += DetachFromMarkReader;
        }
        if (recognition is null && showRecognitionReads)
        {
            recognition = Recognition2dBehaviour.Instance;
            recognition.OnFrameAnalysed += OnFrameAnalysed;
            recognition.OnWillShutDown += DetachFromRecognition;
        }
        if (tracking is null && showTrackingReads)
        {
            tracking = Tracking2dBehaviour.Instance;
            tracking.OnTargetLost += OnTargetLost;
            tracking.OnWillShutDown += DetachFromTracking;
        }
    }

    protected override void OnDisabled()
    {
        DetachFromMarkReader();
        DetachFromRecognition();
        DetachFromTracking();
    }

    private static Sprite CreateSprite(string name, Color32 color) => new(new PixelTexture(1, 1, [color])) { Name = name };

    private void DetachFromMarkReader()
    {
        markReader?.OnMarksRead -= OnMarksRead;
        markReader?.OnWillShutDown -= DetachFromMarkReader;
        markReader = null;
        ClearUntracked();
        ClearTracked();
    }

    private void DetachFromRecognition()
    {
        recognition?.OnFrameAnalysed -= OnFrameAnalysed;
        recognition?.OnWillShutDown -= DetachFromRecognition;
        recognition = null;
        ClearUntracked();
    }

    private void DetachFromTracking()
    {
        tracking?.OnTargetLost -= OnTargetLost;
        tracking?.OnWillShutDown -= DetachFromTracking;
        tracking = null;
        ClearTracked();
    }

    private void ClearUntracked()
    {
        untrackedDebugObjects.ForEach(static data => data.Destroy());
        untrackedDebugObjects.Clear();
    }

    private void ClearTracked()
    {
        foreach (var data in trackedDebugObjects.Values)
            data.Destroy();
        trackedDebugObjects.Clear();
    }

    private void OnFrameAnalysed(FrameId frameId, int activeInstanceCount) => ClearUntracked();

    private void OnTargetLost(TrackingId trackingId, Target2d target)
    {
        if (trackedDebugObjects.Remove(trackingId, out var data))
            data.Destroy();
    }

    private void OnMarksRead(TrackingId trackingId, Target2d target, Homography homography, MarkReadResult result)
    {
        var isTracked = trackingId != TrackingId.None;
        var isShown = isTracked ? showTrackingReads : showRecognitionReads;
        var camera = CameraBehaviour.Instance;
        if (!isShown || camera.output == null || target.MarkReaderTargetData is not { MarkLayout2d.UnscaledMarkPoints: { } points } mark)
            return;

        var count = Math.Min(points.Length, MarkReadResult.MarkArraySize);
        if (!trackedDebugObjects.TryGetValue(trackingId, out var data))
        {
            var preview = camera.output.Object;
            data = new TrackingData(
                CreateImages(preview, "marker", count, markOrange),
                CreateImages(preview, "calibration", count, markWhite)
            );
            if (isTracked)
                trackedDebugObjects.Add(trackingId, data);
            else
                untrackedDebugObjects.Add(data);
        }

        var preset = camera.VexilCam!.getActivePresetFormat()!;
        var targetSize = new Vector2(target.PixelWidth, target.PixelHeight);
        for (var i = 0; i < count; i++)
        {
            var marker = data.Markers[i];
            var found = result.FoundMarkPoints[i];
            marker.Sprite = ((result.MarkBits >> i) & 1) != 0 ? markGreen : markOrange;
            marker.Alpha = result.MarkReadQualities[i];
            marker.Rect.AnchoredPosition = new Vector2(found.X / preset.width, 1 - found.Y / preset.height) * camera.output.Rect.Size;
            homography.PositionRectTransform(
                GetCalibrationPoint(points[i] * mark.MarkLayoutScale, targetSize),
                data.Calibration[i].Rect,
                camera
            );
        }
    }

    private static Image[] CreateImages(SceneObject parent, string name, int count, Sprite sprite)
    {
        var images = new Image[count];
        for (var i = 0; i < count; i++)
        {
            images[i] = new Image(sprite) { ReceivesPointer = false };
            var rect = Rects.At(0, 0, MarkerSize, MarkerSize);
            rect.Pivot = new Vector2(0.5f);
            parent.Add(new SceneObject(name + i, rect) { Components = [images[i]] });
        }
        return images;
    }

    private sealed record TrackingData(Image[] Markers, Image[] Calibration)
    {
        public void Destroy()
        {
            foreach (var image in Markers.Concat(Calibration))
                image.Object.Destroy();
        }
    }
}
