using System.Collections.Concurrent;

namespace Tarvel.Vision;

/// <summary>Queues the tracking thread's calls of the two visualisers, which only the main thread may make.</summary>
internal sealed class VisualiserCalls(MappingSettings settings)
{
    private const string Init = "Tarvel.InitVisualiser";
    private const string Reloc = "Tarvel.RelocVisualiser";
    private const int BestIteration = -1;

    private readonly ConcurrentQueue<(string Type, string Method, object[] Arguments)> calls = [];

    public void ShowInitialisation(FrameId frame, List<MotionHypothesis> hypotheses, List<FlowPoint> points)
    {
        if (!settings.VisualiseInitialisation)
            return;
        foreach (var (id, hypothesis) in hypotheses.Index())
        {
            // Shown at the scale that a map would get.
            var depth = hypothesis.Points.OfType<Vector3>().Select(static point => point.Z).Median();
            var scale = depth > 0 ? 1 / depth : 1;
            var pose = hypothesis.Last.Pose with { Position = hypothesis.Last.Pose.Position * scale };
            calls.Enqueue(
                (Init, "Camera", [(int)frame, hypothesis.Kind, id, .. Flatten(pose), .. Flatten(hypothesis.PointInPlane * scale)])
            );
            for (var i = 0; i < points.Count; i++)
            {
                if (hypothesis.Points[i] is not { } point)
                    continue;
                var parallax = hypothesis.ParallaxOf(point);
                object[] arguments = [(int)frame, id, i, .. Flatten(point * scale), parallax * parallax, (int)points[i].InitState];
                calls.Enqueue((Init, "Triangulation", arguments));
            }
        }
    }

    public void ShowRelocalisation(FrameId frame, List<PoseGuess> guesses, PoseGuess? best)
    {
        if (!settings.VisualiseRelocalisation || best is null)
            return;
        foreach (var (iteration, guess) in guesses.Index().Append((BestIteration, best)))
        {
            object[] node = [(int)frame, iteration];
            calls.Enqueue((Reloc, "KeyFrame", [.. node, (int)guess.KeyFrame.Id, .. Flatten(guess.KeyFramePose), guess == best]));
            calls.Enqueue((Reloc, "Camera", [.. node, .. Flatten(guess.View.Pose)]));
            foreach (var (id, match) in guess.Matches.Index())
                calls.Enqueue((Reloc, "MapPoint", [.. node, id, .. Flatten(match.Point), match.IsInlier, match.IsInModel]));
        }
    }

    /// <summary>Makes the queued calls; with null, discards them.</summary>
    public void Flush(IReflectionCallbacks? reflection)
    {
        while (calls.TryDequeue(out var call))
        {
            if (reflection is null)
                continue;
            reflection.PushType(call.Type);
            foreach (var argument in call.Arguments)
                Push(reflection, argument);
            reflection.InvokeMethod(call.Method, call.Arguments.Length, wantResult: false);
        }
    }

    private static void Push(IReflectionCallbacks reflection, object argument)
    {
        if (argument is bool flag)
            reflection.PushBool(flag);
        else if (argument is int whole)
            reflection.PushInt(whole);
        else if (argument is float number)
            reflection.PushFloat(number);
        else
            reflection.PushString((string)argument);
    }

    private static object[] Flatten(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    /// <summary>The position, then the last two columns of the rotation matrix row by row.</summary>
    private static object[] Flatten(CameraPose pose)
    {
        var down = pose.DirectionToWorld(Vector3.UnitY);
        var forward = pose.DirectionToWorld(Vector3.UnitZ);
        return [.. Flatten(pose.Position), down.X, forward.X, down.Y, forward.Y, down.Z, forward.Z];
    }
}
