/// <summary>Writes a text letter by letter.</summary>
public sealed class UITextTyper : Component
{
    public string targetString = "";
    public required Label uiText;

    /// <summary>Seconds for a letter.</summary>
    public float speed = 0.15f;

    private int currentPosition;
    private double nextType;

    public bool typing { get; private set; }

    public void StartTyping() => typing = true;

    protected override void OnEnabled()
    {
        currentPosition = 0;
        nextType = 0;
        uiText.Text = "";
    }

    // Fixes the box at its initial size, so that it does not grow with the text.
    protected override void OnStarted()
    {
        if (uiText.Object.Get<SizeFitter>() is { } contentFitter)
            contentFitter.IsEnabled = false;
    }

    protected override void OnUpdate()
    {
        if (!typing || Clock.Time <= nextType)
            return;
        if (currentPosition < targetString.Length)
        {
            uiText.Text = targetString[..++currentPosition];
            nextType = Clock.Time + speed;
        }
        else
        {
            typing = false;
            nextType = 0;
        }
    }
}
