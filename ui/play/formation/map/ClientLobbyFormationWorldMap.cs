using System.Numerics;
using CardData;
using static Engine.UI.Rects;

/// <summary>The map behind the formation screen. Its destinations are pinged during the wait, and one is chosen for the countdown.</summary>
public sealed class ClientLobbyFormationWorldMap : Component, IWorldMap
{
    private const float MapWidth = 1760;
    private const float MapHeight = 720;

    private readonly MatchmakingWorldMapHalo destinationHalo = new();
    private VFX_WorldMap_Destinations vfxDestinations = null!;
    private Particles vfxChosenDestination = null!;
    private RectPlacement mapTransform = null!;

    /// <summary>In the order of <see cref="WorldMapDestination"/>. Their places are pixels of the map's picture.</summary>
    public IReadOnlyList<MatchmakingWorldDestination> destinations { get; } =
    [
        new("", Order.None, new Vector2(880, 360)),
        new("Gloomfen", Order.Dread, new Vector2(644, 468), nameOffsetX: 36),
        new("Anvil Peaks", Order.Mountain, new Vector2(948, 232)),
        new("Fernhollow", Order.Nature, new Vector2(812, 360)),
        new("Brass Dunes", Order.Tech, new Vector2(1032, 432)),
        new("Gale Isle", Order.Storm, new Vector2(1172, 108)),
        new("Moonlit Heights", Order.Astral, new Vector2(704, 168)),
    ];

    /// <summary>Null until one is chosen.</summary>
    public RectPlacement? destination { get; private set; }

    public bool destinationSet => destination is not null;

    /// <summary>The screen puts it on the local player's card.</summary>
    public MatchmakingHeroCard heroCard { get; } = new();

    IReadOnlyList<SceneObject> IWorldMap.destinations => [.. destinations.Skip(1).Select(static place => place.Object)];

    public SceneObject Build()
    {
        var sprites = World.Current.Get<UISprites>();
        var rings = new Particles
        {
            Sprite = sprites["outline-round"],
            Material = Material.Additive,
            StartColor = Color32.Parse("#A8E0FF"),
            Loops = true,
            Lifetime = 1.5f,
            Size = 210,
            Sizes = Curve.Linear(0, 0.35f, 1, 1),
            Colors = new Gradient([new ColorKey(0, Color.White)], [new AlphaKey(0, 1), new AlphaKey(0.4f, 0.9f), new AlphaKey(1, 0)]),
        };
        vfxDestinations = new VFX_WorldMap_Destinations
        {
            worldMap = this,
            _myParticle = rings,
            DelayStart = 0.4f,
        };
        vfxChosenDestination = ParticlePresets.Sparkle(Palette.Gold, new Vector2(240, 200), perSecond: 24);
        vfxChosenDestination.PlaysWhenEnabled = false;

        mapTransform = Center(MapWidth, MapHeight);
        var map = new SceneObject("Map")
        {
            Rect = mapTransform,
            Components = [new Image(sprites.Scene("world-map")) { ReceivesPointer = false }],
            Children =
            [
                // In a window of another shape, the picture's edges melt into the ground.
                Shades.Edge(Top(50), Shades.Side.Top, alpha: 1),
                Shades.Edge(Bottom(50), Shades.Side.Bottom, alpha: 1),
                Shades.Edge(Left(640), Shades.Side.Left, alpha: 1),
                Shades.Edge(Right(600), Shades.Side.Right, alpha: 1),
                new("Search") { Rect = Center(0, 0), Components = [rings, vfxDestinations] },
                destinationHalo.Build(),
                .. destinations.Select(static place => place.Build()),
                new("Chosen") { Rect = Center(0, 0), Components = [vfxChosenDestination] },
            ],
        };
        return new("World map")
        {
            Rect = Fill(),
            Components = [new Image { Color = Palette.Scrim }, this],
            Children = [map],
        };
    }

    public void ResetWorldMap(bool forTutorial)
    {
        mapTransform.AnchoredPosition = new Vector2(forTutorial ? -225 : -25, 0);
        destination = null;
        vfxDestinations.emit = true;
        vfxChosenDestination.StopEmitting();
        destinationHalo.Object.IsActive = false;
        heroCard.Return();
        foreach (var place in destinations)
            place.Deselect();
    }

    /// <summary>Chooses the destination of this name, or else a random one.</summary>
    public void SetDestination(string destinationName) => SetFirstDestination(place => place.Name == destinationName);

    /// <summary>Chooses the destination of the hero's first order, or else a random one.</summary>
    public void SetOrderDestination(CardAsset heroCardAsset) => SetFirstDestination(place => place.Order == heroCardAsset.order1);

    public void SetRandomDestination() => SetDestination(World.Random.Next(1, destinations.Count - 1));

    public void SetDestination(WorldMapDestination destination) => SetDestination((int)destination);

    public void SetDestination(int newDestination)
    {
        var place = destinations[newDestination];
        place.Select();
        destination = place.rectTransform;
        vfxDestinations.emit = false;
        vfxChosenDestination.Placement.Position = destination.Position;
        vfxChosenDestination.Play();
        destinationHalo.Placement.Position = destination.Position;
        destinationHalo.Object.IsActive = true;
        AudioManager.Instance.PlayOncePerFrame("FoundGamePing");
    }

    public void ClearEffects()
    {
        foreach (var particles in Object.GetAllInChildren<Particles>())
        {
            particles.StopEmitting();
            particles.Clear();
        }
    }

    private void SetFirstDestination(Func<MatchmakingWorldDestination, bool> matches)
    {
        if (destinations.Index().FirstOrDefault(entry => matches(entry.Item)) is { Item: not null } found)
            SetDestination(found.Index);
        else
            SetRandomDestination();
    }
}
