using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>Something that a player can be given, other than a card. Content refers to it by its <see cref="PayoutId"/>.</summary>
[JsonConverter(typeof(PayoutById))]
public abstract class PayoutAsset : Asset, IDataAsset
{
    public enum PayoutType
    {
        Other,
        Currency,
        Item,
        Resource,
    }

    /// <summary>Unique in the <see cref="PayoutCatalog"/>. Profiles store it, so it must never change.</summary>
    public string PayoutId { get; init; } = "";

    public string frontFacingName { get; init; } = "";

    /// <summary>The name of its sprite, or for a playmat of its scene. Only screens load it.</summary>
    public string icon { get; init; } = "";

    public abstract PayoutType Type { get; }

    protected override void OnLoaded() => Name = PayoutId;
}
