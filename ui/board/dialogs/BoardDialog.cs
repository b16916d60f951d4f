using System.Numerics;
using static UIDialogManager;

/// <summary>
/// The base of the board's dialogs. It sits on the dialog's root, which the <see cref="UIDialogManager"/> activates while the
/// dialog's flag is open, so routines and clips of a dialog stop when it closes.
/// </summary>
public abstract class BoardDialog(DialogFlag flag) : Component
{
    protected const float ShownCardWidth = 284;

    private DialogFrame? frame;

    public DialogFlag Flag => flag;

    /// <summary>The card that the dialog is about, with its seat and ids. A dialog that shows it places its object in its tree.</summary>
    public UICardInfo m_card => field ??= CreateCard();

    public bool IsOpen => Manager.IsDialogOpen(flag);

    internal Canvas Canvas { get; } = new() { HasOwnOrder = true };

    internal CanvasGroup Group { get; } = new();

    protected UIDialogManager Manager { get; private set; } = null!;

    /// <summary>One of <see cref="UILayers"/>.</summary>
    protected virtual string SortingLayer => UILayers.Overlay;

    /// <summary>Closes the dialog without an answer, as when the match withdraws its question.</summary>
    public virtual void CloseDialog() => _CloseDialog();

    /// <summary>Closes the flag at once. Does nothing if the dialog is closed.</summary>
    public void _CloseDialog()
    {
        if (!IsOpen)
            return;

        Manager._CloseDialog(flag);
        Manager._RefreshDialogs();
    }

    internal SceneObject Build(UIDialogManager manager)
    {
        Manager = manager;
        Canvas.SortingLayer = SortingLayer;
        return new SceneObject(flag.ToString())
        {
            IsActive = false,
            Rect = Rects.Fill(),
            Components = [Canvas, Group, this],
            Children = BuildContent(),
        };
    }

    /// <summary>Declares what the dialog shows. The parent fills the window.</summary>
    protected abstract SceneObject[] BuildContent();

    protected virtual UICardInfo CreateCard() => CardSlots.Face(BoardParts.CardRect(ShownCardWidth));

    /// <summary>Opens the dialog on top of the others. One that is open starts again.</summary>
    protected void Open()
    {
        _CloseDialog();
        Manager._OpenDialog(flag);
        Manager._RefreshDialogs();
        frame?.Open();
    }

    /// <summary>Shows a card in <see cref="m_card"/> and opens the dialog.</summary>
    protected void Open(int seat, int runtimeID, int assetID)
    {
        m_card.ShowCard(seat, runtimeID, assetID);
        Open();
    }

    /// <summary>Closes the dialog and only then calls its handler, which may open the dialog again.</summary>
    protected void CloseAndCall(ref Action? handler)
    {
        var taken = handler;
        handler = null;
        _CloseDialog();
        taken?.Invoke();
    }

    /// <summary>Declares a panel that opens and closes with this dialog.</summary>
    protected SceneObject Framed(DialogFrame dialogFrame, Vector2 size, params SceneObject[] contents)
    {
        frame = dialogFrame;
        return frame.Build(size, contents);
    }

    /// <summary>Like <see cref="Framed"/>, with <see cref="m_card"/> at the panel's left edge.</summary>
    protected SceneObject FramedWithCard(DialogFrame dialogFrame, Vector2 size, params SceneObject[] contents)
    {
        const float overlap = 26;
        var tree = Framed(dialogFrame, size, contents);
        dialogFrame.Panel.AnchoredPosition = new Vector2((ShownCardWidth - overlap) / 2, 0);
        dialogFrame.Panel.Object.Add(m_card.Object);
        m_card.Rect.AnchoredPosition = new Vector2(overlap - (size.X + ShownCardWidth) / 2, 0);
        m_card.Rect.LocalRotation = Quaternion.FromEuler(0, 0, 2.5f);
        return tree;
    }

    protected override void OnDisabled() => frame?.CloseAtOnce();
}
