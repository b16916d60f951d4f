using System.Numerics;

/// <summary>An overlay that is a dialog with one button, which closes it.</summary>
public abstract class ExplanationOverlay : ClientUIOverlay
{
    public override bool VisibleInGame => false;

    public override bool VisibleOnFrontendByDefault => false;

    public override string SortingLayer => UILayers.Dialog;

    protected DialogFrame Frame { get; } = new() { Crest = "info" };

    protected SceneObject BuildDialog(Vector2 size, params SceneObject[] contents)
    {
        var dialog = Frame.Build(size, contents);
        Frame.SetButtons(DialogButton.Dismiss("OK"));
        Frame.Closed += Hide;
        return dialog;
    }

    protected override void OnEnabled()
    {
        Frame.CloseAtOnce();
        Frame.Open();
    }
}
