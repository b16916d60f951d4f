namespace Tarvel;

/// <summary>A toggle that looks pressed as long as it is on.</summary>
public sealed class ToggleButton : Toggle
{
    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowState();
    }

    // Runs late, to override the control's own colour fades.
    protected override void OnLateUpdate() => ShowState();

    private void ShowState()
    {
        if (Colors is { } colors && Target is { } target)
            target.Tint = IsOn ? colors.Pressed : colors.Normal;
    }
}
