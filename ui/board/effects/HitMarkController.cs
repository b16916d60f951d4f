/// <summary>A number that floats over a card or a hero.</summary>
public sealed class HitMarkController : Component
{
    /// <summary>The animation state that plays when the number changes.</summary>
    public const string ChangeState = "Change";

    public required Label textComponent;

    /// <summary>Takes the colour behind a text, or null.</summary>
    public Graphic? glow;

    /// <summary>Shows whether the number is an attack or a heal, or null.</summary>
    public Image? kindIcon;

    public int currentValue { get; private set; }

    public bool IsHeal { get; private set; }

    public void Initialise(int value, Color colour)
    {
        currentValue = value;
        textComponent.Color = colour;
        SetText();
    }

    /// <summary>Shows a text in place of a value: nearly white, with a rim of the colour.</summary>
    public void Show(string text, Color colour)
    {
        textComponent.Text = text;
        textComponent.Color = Color.Lerp(colour, Color.White, 0.85f);
        textComponent.Style = Lettering.Rim with { OutlineColor = (Color32)Color.Lerp(colour, Color.Black, 0.55f) };
        glow?.Color = colour;
    }

    public void SetKind(bool isHeal)
    {
        IsHeal = isHeal;
        kindIcon?.Sprite = BoardParts.Sprites[isHeal ? "heart" : "type-attack"];
    }

    public void Set(int value)
    {
        currentValue = value;
        SetText();
        if (Object.Get<Animator>() is { } animator && animator.Find(ChangeState) is not null)
            animator.Play(ChangeState);
    }

    /// <summary>Adds to the number, which stays at 0 or above.</summary>
    public void Modify(int amount) => Set(Math.Max(currentValue + amount, 0));

    public void SetText() => textComponent.Text = currentValue.ToString();

    /// <summary>Destroys the whole mark, unlike <see cref="Component.Destroy"/>.</summary>
    public new void Destroy() => Object.Destroy();
}
