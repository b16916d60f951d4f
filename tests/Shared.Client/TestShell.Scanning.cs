using System.Numerics;
using Tarvel.Vision;

/// <content>The scanning screen, with a script in place of the vision engine.</content>
public sealed partial class TestShell
{
    private int lastTrackingId = 1000;

    public ARCardStatusTracker Tracker => Player.Get(() => UI.GetScreen<ClientARCameraUI>()!.Object.Get<ARCardStatusTracker>()!);

    /// <summary>Goes from the main menu to the scanning screen, past the invitation, and waits until it scans.</summary>
    public ClientARCameraUI StartScanning()
    {
        Press("Scan Cards");
        var screen = WaitFor<ClientARCameraUI>();
        if (UI.SequenceIsRunning)
            ClickThroughSequences();
        WaitUntil(() => screen.PageTitle == "Scanning area for cards");
        return screen;
    }

    /// <summary>Reports a card to the tracker, as the vision engine does when one comes into view.</summary>
    /// <param name="tag">Null if it has not been read yet.</param>
    public TrackingId ShowCard(PlanePose pose, ulong? tag)
    {
        var id = (TrackingId)(++lastTrackingId);
        Player.Do(() =>
        {
            var camera = Camera.Table.GetIntrinsics(PresetCaptureFormat.MEDIUM_30FPS.width, PresetCaptureFormat.MEDIUM_30FPS.height);
            var target = AnyTarget;
            Tracker.OnTargetAdded(id, target);
            Tracker.OnTargetTracked(
                id,
                target,
                pose.Project(new Vector2(target.PixelWidth, target.PixelHeight), PrintedCard.Size / 1000, camera)
            );
            if (tag is { } value)
                Tracker.OnVexilTagRead(id, target, value);
        });
        return id;
    }

    public void HideCard(TrackingId id) => Player.Do(() => Tracker.OnTargetLost(id, AnyTarget));

    /// <summary>All cards have one size, and the tag alone says which card it is.</summary>
    private Target2d AnyTarget =>
        field ??= PrintedCard.CreateTarget("any", SkiaSharp.SKImage.Create(new SkiaSharp.SKImageInfo(8, 8)), PrintedCard.CreateMarkData());
}
