/*
 * Lays out a fixed set of sample cards in a grid, with the card back after them, and takes one
 * picture of the result. Build puts the sample cards in use for the current world, then Face makes
 * a black placeholder for each and asks UICardManager for its texture by id. The answer comes
 * through a callback that fills in the placeholder, which is why Visit waits before the picture.
 * Card places both faces and back, and shares its grid measures with Size, so the two must change
 * together.
 */
using CardData;
using Kind = CardAsset.Type;
using Rarity = CardAsset.Rarity;

namespace Gallery;

/// <summary>Cards of every type and rarity. They are the page's own, so that a new wording in the game changes nothing here.</summary>
internal sealed class CardFaces : Page
{
    /// <summary>
    /// Size and Card both count in these columns. The thirteen cards and the back take places 0 to
    /// 13, which fill two rows of seven exactly.
    /// </summary>
    private const int Columns = 7;
    private const int Gap = 14;

    /// <summary>
    /// The position in this array decides the place in the grid, while id is what the texture is
    /// requested by, so ids must stay unique within the list. Properties that an entry leaves out
    /// keep the defaults of CardAsset. The last entry relies on this most: it is a Buff without
    /// element, rarity or corners, next to other Buffs that list four.
    /// </summary>
    private static readonly CardAsset[] Cards =
    [
        new()
        {
            id = 1,
            frontFacingName = "Ilvane, Keeper of Moons",
            type = Kind.Hero,
            order1 = Order.Astral,
            rarity = Rarity.Mythic,
            asset = "1001",
            health = 24,
            stats = [Element.Astral_Lunar, Element.Astral_Gravity, Element.Astral_Solar],
            statVersions = [true, false, false],
            description = "Ability: Turn one of your buffs. If it then shows its last corner, draw a card.",
        },
        new()
        {
            id = 2,
            frontFacingName = "Kilnmaw",
            type = Kind.Attack,
            element = Element.Mountain_Fire,
            rarity = Rarity.Rare,
            asset = "3004",
            m_Family = CardFamily.Beast,
            description = "Deal 4 damage. If you have a Fire buff in play, deal 6 instead.",
        },
        new()
        {
            id = 3,
            frontFacingName = "The Last Harvest",
            type = Kind.Attack,
            element = Element.Dread_Death,
            asset = "2006",
            m_Family = CardFamily.Undead,
            description = "Deal 2 damage, and 1 more for each buff that left play this turn.",
        },
        new()
        {
            id = 4,
            frontFacingName = "Geode Warden",
            type = Kind.Defend,
            element = Element.Mountain_Crystal,
            rarity = Rarity.Uncommon,
            asset = "3019",
            description = "Heal 3. Until your next turn, each attack against you deals 1 less damage.",
        },
        new()
        {
            id = 5,
            frontFacingName = "Stormcall Eyrie",
            type = Kind.Buff,
            element = Element.Storm_Lightning,
            rarity = Rarity.Rare,
            asset = "5006",
            corners = [new(1, true), new(2, true), new(3, true), new(5, true)],
            description = "At the start of your turn, turn this card and deal its corner in damage.",
        },
        new()
        {
            id = 6,
            frontFacingName = "Lantern Stag",
            type = Kind.Buff,
            element = Element.Nature_Soul,
            asset = "4006",
            m_Family = CardFamily.Beast,
            corners = [new(2, true), new(2, true), new(1, true), new(CardAsset.Corner.ShowEmpty, true)],
            description = "At the end of your turn, heal this card\u2019s corner, then turn it.",
        },
        new()
        {
            id = 7,
            frontFacingName = "Backward Watch",
            type = Kind.Item,
            order1 = Order.Tech,
            rarity = Rarity.Uncommon,
            asset = "8001",
            weight = 1,
            stats = [Element.Tech_Time],
            description = "Once each turn you may turn back one buff by one corner.",
        },
        new()
        {
            id = 8,
            frontFacingName = "Rite of the Swallowed Sun",
            type = Kind.ComboBuf,
            order1 = Order.Astral,
            order2 = Order.Dread,
            rarity = Rarity.Mythic,
            asset = "9001",
            cost = [Element.Astral_Solar, Element.Dread_Shadow, Element.Astral_Any],
            corners = [new(CardAsset.Corner.ShowX), new(3, true), new(CardAsset.Corner.ShowX), new(16, true)],
            description = "While X shows, no hero can heal. A number strikes every enemy hero.",
        },
        new()
        {
            id = 9,
            frontFacingName = "Undertow",
            type = Kind.Attack,
            element = Element.Storm_Water,
            rarity = Rarity.Uncommon,
            asset = "5015",
            m_Wave = 2,
            description = "Deal 3 damage. Return one enemy buff showing 2 or less to its owner\u2019s hand.",
        },
        new()
        {
            id = 10,
            frontFacingName = "Old Mossback",
            type = Kind.Defend,
            element = Element.Nature_Animals,
            asset = "4005",
            m_Family = CardFamily.Beast,
            description = "Heal 3. If you played an Animals card this turn, heal 5.",
        },
        new()
        {
            id = 11,
            frontFacingName = "Foundry Colossus",
            type = Kind.ComboAtt,
            order1 = Order.Tech,
            rarity = Rarity.Rare,
            asset = "6024",
            m_Family = CardFamily.Robot,
            cost = [Element.Tech_Mechanical, Element.Tech_Mechanical, Element.Tech_Explosives, Element.Tech_Time],
            description = "Deal 8 damage, then remove one item from any hero.",
        },
        new()
        {
            id = 12,
            frontFacingName = "Widow\u2019s Garden",
            type = Kind.Buff,
            element = Element.Dread_Poison,
            rarity = Rarity.Uncommon,
            asset = "2013",
            corners = [new(1), new(1), new(2), new(CardAsset.Corner.ShowX)],
            description = "An enemy who attacks you takes this corner in damage. On X, remove it.",
        },
        new()
        {
            id = 13,
            frontFacingName = "Dugout Sentinel",
            type = Kind.Buff,
            asset = "51059223",
            description = "Each turn, deal 1 damage.",
        },
    ];

    /// <summary>
    /// One gap stands before each column and row, and one more closes the far edge. The 2 is the
    /// number of rows and does not follow the length of Cards: a fourteenth card would push the
    /// back to place 14, which starts a third row below this height.
    /// </summary>
    public override Vector2 Size => new(Columns * (UI3DCard.Width + Gap) + Gap, 2 * (UI3DCard.Height + Gap) + Gap);

    /// <summary>
    /// Can run again in another world: the card array is shared, but the scene objects and their
    /// images are new each time.
    /// </summary>
    public override SceneObject Build()
    {
        // Must come before the faces are built, because Face passes on only an id and the cards
        // behind those ids have to be in use by then.
        CardsAsset.Use(World.Current, new CardsAsset([], Cards));
        // Select hands Face the array index as its place. The back takes Cards.Length, here 13, so
        // it lands in the last column of the second row and moves along by itself when cards are
        // added.
        return new("Faces")
        {
            Components = [new Image { Color = Color32.Parse("#1A1420") }],
            Children = [.. Cards.Select(Face), Card(new Image(UISprites["back"]), Cards.Length)],
        };
    }

    public override void Visit(Visitor visitor)
    {
        // Gives the requested textures time to arrive. A face whose callback has not run by the
        // picture would show as a black card.
        visitor.Wait(0.5);
        visitor.TakePicture();
    }

    /// <summary>
    /// Returns at once with a card that may still be black. The callback keeps hold of the image
    /// and completes it later, so the caller has nothing to wait for or to pass on.
    /// </summary>
    private static SceneObject Face(CardAsset card, int place)
    {
        var face = new RawImage { Color = Color.Black };
        // Picture and colour are set together, since the black that stands in for a missing
        // texture would otherwise go on darkening the one that arrived. The image exists before
        // the request, so this works whether the callback runs at once or later.
        UICardManager.RequestCardTextureHD(card.id, texture => (face.Picture, face.Color) = (texture, Color.White));
        return Card(face, place);
    }

    /// <summary>
    /// Places count from zero, left to right and then down. Place 8 gives 8 % 7 = 1 and 8 / 7 = 1,
    /// so the second column of the second row. The row offset needs the whole-number division to
    /// happen before the multiplication, and it is negative because the anchor is the top left
    /// corner and y grows upwards.
    /// </summary>
    private static SceneObject Card(Graphic face, int place) =>
        new("Card")
        {
            Rect = At(
                0,
                1,
                UI3DCard.Width,
                UI3DCard.Height,
                Gap + place % Columns * (UI3DCard.Width + Gap),
                -Gap - place / Columns * (UI3DCard.Height + Gap)
            ),
            Components = [face, new UmBongo { shadertype = UmBongo.ShaderType.CardMask }],
        };
}
