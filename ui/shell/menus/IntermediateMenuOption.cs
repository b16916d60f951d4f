/// <summary>One entry of a <see cref="ClientIntermediateMenuUI{T}"/>.</summary>
public class IntermediateMenuOption
{
    public virtual Sprite? Sprite { get; init; }

    public virtual string Text { get; init; } = "";

    /// <summary>The prefix of the new-item marks that its badge counts, or null for no badge.</summary>
    public virtual string? UnseenItemKey { get; init; }

    /// <summary>Null shows the entry as "Coming Soon!".</summary>
    public Action? onSelected { get; init; }

    /// <param name="scene">The name of a scene of <see cref="UISprites"/>.</param>
    public static IntermediateMenuOption Create(string text, string scene, Action onSelected) =>
        new()
        {
            Text = text,
            Sprite = World.Current.Get<UISprites>().Scene(scene),
            onSelected = onSelected,
        };
}
