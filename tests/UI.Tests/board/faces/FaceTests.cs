using CardData;
using Type = CardAsset.Type;

public class FaceTests
{
    [Theory]
    [InlineData("Ability: Turn one of your buffs, then heal 1.", "[Ability] [Turn] one of your buffs, then [heal] 1.")]
    [InlineData(
        "Deal 2 damage. Until you discard another card, each hit against you deals 1 less damage this turn.",
        "Deal 2 [damage]. Until you discard another card, each hit against you deals 1 [less damage] this turn."
    )]
    [InlineData(
        "Deal 3 damage, then turn back a buff. On X, deal 5 damage.",
        "Deal 3 [damage], then [turn back] a buff. On \u0241, deal 5 damage."
    )]
    [InlineData("Whoever removes this draws a card.", "Whoever [removes] this [draws] a card.")]
    [InlineData("Copies the [buff] to its left. Heal 1.", "Copies the [buff] to its left. Heal 1.")]
    public void OnlyRealKeywordsAreMarked(string rules, string shown)
    {
        using var page = new Page();
        CardRenderHelpers
            .CreateRenderData(
                new()
                {
                    id = 1,
                    frontFacingName = "It",
                    type = Type.Attack,
                    description = rules,
                }
            )
            .m_desc.ShouldBe(shown);
    }

    [Fact]
    public void AKeywordIsWhiteAndItsBracketsCannotBeSeen()
    {
        using var page = new Page();
        CardsAsset.Use(
            page.World,
            new CardsAsset(
                [],
                [
                    new()
                    {
                        id = 1,
                        frontFacingName = "It",
                        type = Type.Defend,
                        description = "Heal 4.",
                    },
                ]
            )
        );
        var box = new SceneObject("Box");
        var text = new UICardText { Color = Color.Green, m_rects = [box] };
        page.Root.Add(new SceneObject("Rules") { Children = [box, new("Text") { Components = [text] }] });
        text.SetText(1);
        page.Step();

        var seen = page
            .Renderer.List!.Vertices.ToArray()
            .Chunk(4)
            .Zip(text.Text)
            .Where(static letter => letter.First[0].Position != letter.First[2].Position);
        string.Concat(seen.Where(static letter => letter.First[0].Color.A > 0).Select(static letter => letter.Second)).ShouldBe("Heal4.");
        string.Concat(
                seen.Where(static letter => letter.First[0].Color == new Color32(255, 255, 255)).Select(static letter => letter.Second)
            )
            .ShouldBe("Heal");
        box.Rect.Width.ShouldBeGreaterThan(text.RectOf(text.Text.IndexOf('H'), 4).Width);
    }

    [Fact]
    public void CardsOnTheTableFindTheirCornersInTheRecord()
    {
        using var page = new Page();
        var record = CardRenderHelpers.CreateRenderData(
            new()
            {
                id = 7,
                frontFacingName = "It",
                type = Type.Buff,
                element = Element.Storm_Air,
                corners = [new(3), new(CardAsset.Corner.ShowX), new(CardAsset.Corner.ShowEmpty, autoRotate: true)],
            }
        );
        const int storm = (int)Order.Storm;
        int[] words = [record.m_dat[3] & 0x3FFF, record.m_dat[3] >> 14, record.m_dat[4] & 0x3FFF, record.m_dat[4] >> 14 & 0x3FFF];
        words
            .Select(static word => (Digit: word & 127, Outline: word >> 7 & 3, Picture: word >> 9))
            .ShouldBe([(53, 1, storm + 7), (49, 2, storm + 14), (49, 2, storm + 14), (49, 0, storm)]);
        (record.m_dat[4] >>> 28).ShouldBe(0b0011); // the empty one shows nothing
        record.ShowFlags.ShouldBe(0b0111_0110_0001 << 16 | (2 | 4 | 8) << 8 | 4);
    }

    [Theory]
    [InlineData(Type.Hero, 8 | 64 << 8)]
    [InlineData(Type.Item, 16 | 128 << 8)]
    [InlineData(Type.ComboAtt, 64 | (1 | 8 | 16) << 8)]
    [InlineData(Type.Promo, 8 << 8)]
    public void TheRecordTellsWhatOfAFaceIsShown(Type type, int flags)
    {
        using var page = new Page();
        CardRenderHelpers
            .CreateRenderData(
                new()
                {
                    id = 1,
                    frontFacingName = "It",
                    type = type,
                    cost = [Element.Tech_Time, Element.Unaligned],
                }
            )
            .ShowFlags.ShouldBe(flags);
    }

    /// <summary>Fails for a new card whose name or text is too long.</summary>
    [Fact]
    public void EveryNameAndEveryTextFitsOnItsCard()
    {
        using var page = new Page();
        var face = new UI3DCard();
        page.Root.Add(face.Object);
        var rules = face.Object.GetInChildren<UICardText>()!;
        foreach (var card in CardsAsset.Instance.AllCards)
        {
            face.SetCardDescription(card.id);
            rules.PreferredHeight.ShouldBeLessThanOrEqualTo(rules.Rect.Height, $"the rules of {card} are too long: {card.description}");
            face.SetCardName(card.frontFacingName);
            if (face.Object.Find($"{card.type}/Name")?.Get<Label>() is { } name)
                (name.PreferredWidth * name.SmallestSize / name.Size).ShouldBeLessThanOrEqualTo(
                    name.Rect.Width,
                    $"the name {card} is too long"
                );
        }
    }
}
