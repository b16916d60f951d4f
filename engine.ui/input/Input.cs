using System.Numerics;
using System.Text;

namespace Engine.UI;

/// <summary>
/// What the player does with pointer, fingers and keys. The window, or a test, reports each event as it happens, also
/// several in one frame; code asks what holds in the current frame.
/// </summary>
public sealed class Input
{
    /// <summary>The mouse among the pointers. Fingers count from 0.</summary>
    public const int Mouse = -1;

    private const double DoubleTapTime = 0.3;
    private const float DoubleTapReach = 30;

    private readonly List<Touch> touches = [];
    private readonly HashSet<Key> held = [];
    private readonly HashSet<Key> pressed = [];
    private readonly HashSet<Key> released = [];
    private readonly HashSet<Key> repeated = [];
    private readonly StringBuilder typed = new();
    private Queue<InputEvent> reported = new();
    private Queue<InputEvent> current = new();
    private readonly List<(double Time, Vector2 Place, int Count)> taps = [];

    /// <summary>One finger at a time otherwise: others are still listed, but touch nothing on the screen.</summary>
    public bool AllowsMultiTouch { get; set; } = true;

    /// <summary>Where the mouse is, or the first finger, in pixels from the lower left.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>The first mouse button or any finger is down.</summary>
    public bool IsPointerHeld { get; private set; }

    /// <summary>The fingers on the screen, and those that left it in this frame.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>What was typed in this frame, as the keyboard's layout gives it.</summary>
    public string TypedText { get; private set; } = "";

    public bool IsHeld(Key key) => held.Contains(key);

    /// <summary>Went down in this frame.</summary>
    public bool IsPressed(Key key) => pressed.Contains(key);

    public bool IsReleased(Key key) => released.Contains(key);

    /// <summary>Went down, or repeats because it is held, as keys do in a text.</summary>
    public bool IsTyped(Key key) => pressed.Contains(key) || repeated.Contains(key);

    public void MovePointer(Vector2 to, int pointer = Mouse) => reported.Enqueue(new InputEvent(InputKind.Move, pointer, Position: to));

    /// <summary>Button 0 is the left one, and that of every finger.</summary>
    public void PressPointer(Vector2 at, int pointer = Mouse, int button = 0) =>
        reported.Enqueue(new InputEvent(InputKind.Press, pointer, button, at));

    public void ReleasePointer(Vector2 at, int pointer = Mouse, int button = 0) =>
        reported.Enqueue(new InputEvent(InputKind.Release, pointer, button, at));

    /// <summary>The system took a finger away, as it does for a gesture of its own.</summary>
    public void CancelPointer(int pointer) => reported.Enqueue(new InputEvent(InputKind.Cancel, pointer));

    /// <summary>In lines of text, upwards positive.</summary>
    public void Scroll(Vector2 lines) => reported.Enqueue(new InputEvent(InputKind.Scroll, Mouse, Position: lines));

    /// <summary>Reported again while the key is down, it repeats.</summary>
    public void PressKey(Key key) => reported.Enqueue(new InputEvent(InputKind.KeyDown, Key: key));

    public void ReleaseKey(Key key) => reported.Enqueue(new InputEvent(InputKind.KeyUp, Key: key));

    public void Type(string text)
    {
        foreach (var rune in text.EnumerateRunes())
            reported.Enqueue(new InputEvent(InputKind.Text, Rune: rune));
    }

    /// <summary>Begins a frame with all that was reported since the last one.</summary>
    internal Queue<InputEvent> Take(double now)
    {
        pressed.Clear();
        released.Clear();
        repeated.Clear();
        typed.Clear();
        for (var i = touches.Count - 1; i >= 0; i--)
        {
            if (touches[i].Phase is TouchPhase.Ended or TouchPhase.Cancelled)
                touches.RemoveAt(i);
            else
                touches[i] = touches[i] with { Phase = TouchPhase.Resting, Movement = default };
        }
        (reported, current) = (current, reported);
        foreach (var it in current)
            Follow(it, now);
        TypedText = typed.Length == 0 ? "" : typed.ToString();
        return current;
    }

    private void Follow(in InputEvent it, double now)
    {
        switch (it.Kind)
        {
            case InputKind.KeyDown:
                (held.Add(it.Key) ? pressed : repeated).Add(it.Key);
                return;
            case InputKind.KeyUp:
                if (held.Remove(it.Key))
                    released.Add(it.Key);
                return;
            case InputKind.Text:
                typed.Append(it.Rune);
                return;
            case InputKind.Scroll:
                return;
        }
        if (it.Pointer != Mouse)
            FollowFinger(it, now);
        var isFirst = it.Pointer == Mouse || (touches.Count > 0 && touches[0].Id == it.Pointer);
        if (isFirst && it.Kind != InputKind.Cancel)
            PointerPosition = it.Position;
        if (it.Button == 0 && it.Kind != InputKind.Move && isFirst)
            IsPointerHeld = it.Kind == InputKind.Press;
    }

    /// <summary>Several fingers can each tap twice: what counts is the place.</summary>
    private int CountTap(Vector2 at, double now)
    {
        taps.RemoveAll(tap => now - tap.Time > DoubleTapTime);
        var before = taps.FindIndex(tap => Vector2.Distance(tap.Place, at) <= DoubleTapReach);
        var count = before < 0 ? 1 : taps[before].Count + 1;
        if (before >= 0)
            taps.RemoveAt(before);
        taps.Add((now, at, count));
        return count;
    }

    private void FollowFinger(in InputEvent it, double now)
    {
        var id = it.Pointer;
        var place = touches.FindIndex(touch => touch.Id == id);
        if (it.Kind == InputKind.Press)
        {
            var touch = new Touch(id, it.Position, default, TouchPhase.Began, CountTap(it.Position, now));
            if (place < 0)
                touches.Add(touch);
            else
                touches[place] = touch;
            return;
        }
        if (place < 0)
            return;
        var before = touches[place];
        touches[place] = it.Kind switch
        {
            InputKind.Cancel => before with { Phase = TouchPhase.Cancelled },
            InputKind.Release => before with { Position = it.Position, Phase = TouchPhase.Ended },
            // A finger that came in this frame stays one that began.
            _ => before with
            {
                Position = it.Position,
                Movement = before.Movement + it.Position - before.Position,
                Phase = before.Phase == TouchPhase.Began ? before.Phase : TouchPhase.Moved,
            },
        };
    }
}

public enum TouchPhase
{
    Began,
    Moved,
    Resting,
    Ended,
    Cancelled,
}

/// <summary>A finger on the screen, in pixels from the lower left.</summary>
/// <param name="TapCount">2 for the second tap of a quick double.</param>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Movement, TouchPhase Phase, int TapCount);

internal enum InputKind : byte
{
    Move,
    Press,
    Release,
    Cancel,
    Scroll,
    KeyDown,
    KeyUp,
    Text,
}

internal readonly record struct InputEvent(
    InputKind Kind,
    int Pointer = 0,
    int Button = 0,
    Vector2 Position = default,
    Key Key = default,
    Rune Rune = default
);
