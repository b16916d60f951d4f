using static Engine.UI.Tracks;

/// <summary>The pulsing light behind the control that a new player should press next.</summary>
public static class OnboardingHighlight
{
    public static SceneObject Create(RectPlacement rect)
    {
        var glow = Kit.Glow(rect, Color32.Parse("#FFC050"));
        glow.Name = "Highlight";
        var pulse = new Clip("Pulse") { Loops = true, Tracks = [Fade(glow.Get<Image>()!, (0, 0.35f), (0.7f, 1), (1.4f, 0.35f))] };
        glow.Add(new Animator { Clips = [pulse], StartsWith = pulse.Name });
        glow.IsActive = false;
        return glow;
    }
}
