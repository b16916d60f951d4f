using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>The parts that the award sequences share.</summary>
internal static class AwardStage
{
    private const float AppearSeconds = 0.45f;

    /// <summary>
    /// Declares a sequence: a veil over the window, and contents in a centred area of 1280×720. It takes no input while it appears,
    /// so that nobody ends it unseen.
    /// </summary>
    public static SceneObject Create(string name, CanvasGroup veil, params SceneObject[] contents)
    {
        var controls = new CanvasGroup();
        return new(name)
        {
            Rect = Fill(),
            Components = [new UIEmptyImage(), controls],
            Children = [Veil(veil, controls), new("Contents") { Rect = Center(UIRoot.Width, UIRoot.Height), Children = contents }],
        };
    }

    /// <summary>Thins a veil out, so that the player sees where on the main menu something flies.</summary>
    public static void Lift(CanvasGroup veil)
    {
        veil.Object.Get<Animator>()!.Play("Vanish");
        ClientUI.Instance.SequenceGround.Lift();
    }

    /// <summary>Declares the gold button at the foot of a sequence. Escape and Return press it too.</summary>
    public static SceneObject ContinueButton(Action onClick)
    {
        var button = new Button { OnClick = onClick };
        var control = Kit.Button("Continue", Around(640, 655, 260, 74), button, ButtonStyle.Gold);
        control.Add(ContinueKeys(button));
        return control;
    }

    /// <summary>Lets Escape and Return press a button that leads on to the next sequence.</summary>
    public static UIAndroidBackButton ContinueKeys(Button button) =>
        new() { backOrCloseButton = button, Keys = [Key.Escape, Key.Return, Key.KeypadEnter] };

    /// <summary>Declares a red ribbon with a title, 640 wide.</summary>
    public static SceneObject Ribbon(Label title, float y, float size)
    {
        var ribbon = Kit.Icon("ribbon", Around(640, y, 640, 133));
        ribbon.Add(Kit.Gilt(title, FromTopLeft(84, 8, 472, 76), size));
        return ribbon;
    }

    /// <summary>A track that opens a ribbon from its middle.</summary>
    public static Track Unfurl(SceneObject ribbon, float start) =>
        Scale(ribbon.Placement, (0, new(0, 1, 1)), (start, new(0, 1, 1)), (start + 0.4f, Vector3.One, Ease.OutBack));

    /// <summary>A track that keeps an object out of sight until it pops up.</summary>
    public static Track Pop(SceneObject element, float start) =>
        Scale(element.Placement, (0, 0f), (start, 0f), (start + 0.35f, 1f, Ease.OutBack));

    /// <summary>Bursts sparks from an element. They belong to its parent, and so vanish with the sequence.</summary>
    public static void Burst(SceneObject element, Color color, int count, float radius) =>
        ParticlePresets.PlayOnce(ParticlePresets.Burst(color, count, radius), element.Rect.Center, element.Parent!);

    /// <summary>Shows a sequence outside its queue, for the debug menu.</summary>
    public static void ShowDirectly(ClientUISequence sequence)
    {
        sequence.Show();
        sequence.WhenDone(() => sequence.Object.IsActive = false);
    }

    /// <summary>The dark ground fades in each time it is shown.</summary>
    private static SceneObject Veil(CanvasGroup group, CanvasGroup controls)
    {
        var appear = new Clip("Appear")
        {
            Tracks = [Fade(group, (0, 0), (AppearSeconds, 1, Ease.Out)), Enable(controls, (0, false), (AppearSeconds, true))],
        };
        var vanish = new Clip("Vanish") { Tracks = [Fade(group, (0, 1), (0.3f, 0.25f))] };
        var ground = new Image { Color = Color32.Parse("#12060FFC"), ReceivesPointer = false };
        return new("Veil")
        {
            Rect = Fill(),
            Components = [group, ground, new Animator { Clips = [appear, vanish], StartsWith = appear.Name }],
        };
    }
}
