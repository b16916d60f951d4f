using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Follows corners from frame to frame, and remembers where they were in recent frames.</summary>
internal sealed class OpticalFlow
{
    private const int WindowPixels = 15;
    private const int PyramidLevels = 3;
    private const int MaxHistoricFrames = 45;

    /// <summary>A frame in which less has moved is not remembered, so that a slow camera still gets two distant views.</summary>
    private const float MinHistoricShiftPixels = 3;

    private readonly List<HistoricFrame> history = [];
    private GrayImage? previous;
    private long nextSerial;

    /// <summary>Oldest first.</summary>
    public List<FlowPoint> Points { get; } = [];

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<HistoricFrame> History => history;

    /// <summary>Moves the points into a new frame, and drops those that have left it or changed too much.</summary>
    public void Advance(GrayImage image, float maxPatchChange)
    {
        if (previous?.Size != image.Size)
        {
            Clear();
            previous = new GrayImage(image.Width, image.Height);
        }
        if (Points.Count > 0)
            Follow(previous, image, maxPatchChange);
        image.Pixels.AsSpan(0, previous.Pixels.Length).CopyTo(previous.Pixels);
    }

    public FlowPoint Add(FrameId frame, Vector2 position)
    {
        Points.Add(new FlowPoint(nextSerial++, frame, position));
        return Points[^1];
    }

    /// <summary>Starts to follow corners wherever the frame has no point yet, and returns the new points.</summary>
    public List<FlowPoint> AddCorners(WorkingFrame frame)
    {
        var grid = CreateGrid(frame);
        var added = new List<FlowPoint>();
        foreach (var corner in Corners.Detect(frame.Image).Where(grid.IsFree))
        {
            grid.Take(corner);
            added.Add(Add(frame.Id, corner));
        }
        return added;
    }

    /// <summary>A grid in which the places of all points are taken.</summary>
    public SpacingGrid CreateGrid(WorkingFrame frame)
    {
        var grid = new SpacingGrid(frame.Image);
        foreach (var point in Points)
            grid.Take(point.Position);
        return grid;
    }

    /// <summary>The median distance that the points have moved since a frame. Infinite if it saw none of them.</summary>
    private float MeasureShiftSince(HistoricFrame frame)
    {
        var shifts = Points.Select(point => (point.Position - frame.PositionOf(point.Serial))?.Length()).OfType<float>().ToList();
        return shifts.Count > 0 ? shifts.Median() : float.PositiveInfinity;
    }

    /// <summary>Adds the frame to the history if the points have moved far enough.</summary>
    public bool TryRemember(WorkingFrame frame, CameraPose? pose)
    {
        if (Points.Count == 0 || (history.Count > 0 && MeasureShiftSince(history[^1]) < MinHistoricShiftPixels))
            return false;
        history.Add(new HistoricFrame(frame, pose, Points));
        if (history.Count > MaxHistoricFrames)
            history.RemoveAt(0);
        return true;
    }

    public void Clear()
    {
        Points.Clear();
        history.Clear();
    }

    private void Follow(GrayImage from, GrayImage to, float maxPatchChange)
    {
        using var fromMat = from.AsMat();
        using var toMat = to.AsMat();
        var before = Points.Select(static point => point.Position.ToCv()).ToArray();
        var after = new Point2f[before.Length];
        var window = new Size(WindowPixels, WindowPixels);
        Cv2.CalcOpticalFlowPyrLK(fromMat, toMat, before, ref after, out var isFound, out var errors, window, PyramidLevels);
        for (var i = 0; i < before.Length; i++)
        {
            Points[i].Position = after[i].FromCv();
            Points[i].OpticalError = isFound[i] != 0 ? errors[i] : float.PositiveInfinity;
        }
        Points.RemoveAll(point => point.OpticalError > maxPatchChange || !to.Contains(point.Position, Corners.MarginPixels));
    }
}
