using System.Numerics;

/// <summary>The pulses, fades and flights that the mocks of the effects scene share.</summary>
internal static class MockMotion
{
    private const float NumberDelaySeconds = 1;
    private const float NumberFadeSeconds = 1;

    /// <summary>Swells and settles at full size again.</summary>
    public static readonly Curve Swell = new(new CurveKey(0, 1), new CurveKey(0.3f, 1.6f), new CurveKey(1, 1));

    private static float FrameSeconds => World.Current.Clock.Step;

    /// <summary>Advances a pulse by one frame, if it is playing.</summary>
    public static void Pulse(SceneObject target, float speed, Curve curve, ref float sample, ref bool isPlaying)
    {
        if (!isPlaying)
            return;

        isPlaying = sample < 1;
        if (isPlaying)
            sample += FrameSeconds * speed;
        target.Placement.LocalScale = new Vector3(curve.At(isPlaying ? sample : 1));
    }

    public static IEnumerator<Wait?> FadeIn(Graphic graphic, float seconds)
    {
        graphic.Alpha = 0;
        graphic.Object.IsActive = true;
        while (graphic.Alpha < 1)
        {
            graphic.Alpha = Math.Min(graphic.Alpha + FrameSeconds / seconds, 1);
            yield return null;
        }
    }

    /// <summary>Fades a graphic out from full opacity, and then hides <paramref name="owner"/>.</summary>
    public static IEnumerator<Wait?> FadeOut(Graphic graphic, SceneObject owner, float seconds, float delaySeconds = 0)
    {
        if (delaySeconds > 0)
            yield return Wait.Seconds(delaySeconds);

        graphic.Alpha = 1;
        while (graphic.Alpha > 0)
        {
            yield return null;
            graphic.Alpha = Math.Max(graphic.Alpha - FrameSeconds / seconds, 0);
        }
        owner.IsActive = false;
    }

    public static IEnumerator<Wait?> FadeOutNumber(Label number, SceneObject owner) =>
        FadeOut(number, owner, NumberFadeSeconds, NumberDelaySeconds);

    /// <summary>Moves an object between two world positions at a constant speed.</summary>
    /// <param name="betweenSteps">Null for the next frame.</param>
    public static IEnumerator<Wait?> Travel(SceneObject mover, Vector3 from, Vector3 to, float seconds, Wait? betweenSteps = null)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += FrameSeconds)
        {
            mover.Placement.Position = Vector3.Lerp(from, to, elapsed / seconds);
            yield return betweenSteps;
        }
        mover.Placement.Position = to;
    }

    /// <summary>Builds an instance at the place of <paramref name="marker"/>, as the last of its siblings.</summary>
    public static SceneObject Spawn(Template template, SceneObject marker)
    {
        // Activated last, or a trail would be drawn from the parent's centre to the marker.
        var instance = marker.Parent!.Add(template.Build().Hidden());
        instance.Placement.Position = marker.Placement.Position;
        instance.IsActive = true;
        return instance;
    }

    public static IEnumerator<Wait?> After(float seconds, Action action)
    {
        yield return Wait.Seconds(seconds);
        action();
    }

    public static void ShowAndPlay(Particles effect)
    {
        effect.Object.IsActive = true;
        effect.Play();
    }
}
