namespace Tarvel;

/// <summary>For developers: shows the barcode decoder's result points as short-lived dots on the camera's preview.</summary>
public sealed class BarcodeResultPointHelper : Component
{
    private readonly Queue<Dot> dotsInAgeOrder = [];

    /// <summary>A UI element anchored at the upper left of its parent, where the frame's first row is shown.</summary>
    public required Template dotPrefab { get; init; }

    public required BarcodeBehaviour barcodeBehaviour { get; init; }

    public required CameraBehaviour cameraBehaviour { get; init; }

    public float dotLengthInSeconds { get; set; } = 0.25f;

    protected override void OnEnabled() => barcodeBehaviour.OnResultPointFound += AddDot;

    protected override void OnDisabled() => barcodeBehaviour.OnResultPointFound -= AddDot;

    protected override void OnUpdate()
    {
        while (dotsInAgeOrder.TryPeek(out var dot) && dot.timeCreated < Clock.Time - dotLengthInSeconds)
            dotsInAgeOrder.Dequeue().dotObject.Destroy();
    }

    private void AddDot(Vector2 point)
    {
        var preview = cameraBehaviour.output!;
        var dotObject = dotPrefab.Instantiate(preview.Object);
        dotObject.Name = $"Dot-{point.X}-{point.Y}";
        // The decoder counts rows downwards and the UI upwards.
        dotObject.Rect.AnchoredPosition = new Vector2(point.X, -point.Y) * preview.Rect.Size;
        dotsInAgeOrder.Enqueue(new Dot(dotObject, Clock.Time));
    }

    private readonly record struct Dot(SceneObject dotObject, double timeCreated);
}
