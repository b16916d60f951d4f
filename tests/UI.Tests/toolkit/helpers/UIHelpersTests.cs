/*
 * Checks the static helpers of the UI: bit flags, packed numbers, command parsing, dragging,
 * shuffling, and the lookup of icons and card data. Each test runs inside a world of its own,
 * which the constructor enters and Dispose leaves, so that helpers find their objects and random
 * numbers there.
 */
using System.Numerics;
using CardData;

public sealed class UIHelpersTests : IDisposable
{
    /// <summary>
    /// The fixed seed makes the shuffle come out the same in every run.
    /// </summary>
    private readonly World world = new(randomSeed: 1);
    private readonly World.Scope scope;

    public UIHelpersTests() => scope = world.Enter();

    public void Dispose()
    {
        // The world is disposed while it is still the current one, and only then is the scope
        // left.
        world.Dispose();
        scope.Dispose();
    }

    [Fact]
    public void FlagBitsActivateObjectsAndWrapAfter32()
    {
        var objects = Enumerable.Range(0, 33).Select(static i => i == 5 ? null : new SceneObject()).ToArray();
        UIHelpers.ShowObjects(objects, 1 | 1 << 3);
        // Object 32 is shown because a shift of an int by 32 is a shift by 0 in C#, so it shares
        // bit 0 with the first object. The null at 5 is passed over.
        objects.Index().Where(static it => it.Item is { IsActive: true }).Select(static it => it.Index).ShouldBe([0, 3, 32]);
    }

    /// <summary>
    /// Each value is limited to the range from -1 to 1 and becomes a byte: -1 gives 0, 0 gives 127
    /// and 1 gives 255. The first row is thus 0, 127, 255, or 127 * 256 + 255 = 32767. The result
    /// is divided by 2 to the power of 24, and a float holds 24 bits exactly.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, 1, 32767)]
    [InlineData(0, 0, 0, 127 << 16 | 127 << 8 | 127)]
    [InlineData(-1, -1, -1, 0)]
    [InlineData(2, 2, 2, 0xFFFFFF)]
    public void ThreeValuesArePackedIntoOneFloat(float x, float y, float z, int bits) =>
        (UIHelpers.packfloats(x, y, z) * 16777216.0).ShouldBe(bits);

    /// <summary>
    /// The numbers come back in the order of the keys asked for, not in that of the command. An
    /// unknown key is ignored, but a double space, a repeated key, a missing key or a second equals
    /// sign throws.
    /// </summary>
    [Theory]
    [InlineData("lane=2 card=5", "5 2")]
    [InlineData("card=+7 extra=x lane=-1", "7 -1")]
    [InlineData("card=1  lane=2", null)]
    [InlineData("card=1 card=1 lane=2", null)]
    [InlineData("card=1", null)]
    [InlineData("card=1 lane=2=3", null)]
    public void CommandsAreReadByKey(string command, string? expected)
    {
        if (expected is null)
            Should.Throw<Exception>(() => UIHelpers.GetIntArgs(["card", "lane"], command));
        else
            string.Join(' ', UIHelpers.GetIntArgs(["card", "lane"], command)).ShouldBe(expected);
    }

    [Fact]
    public void ADraggedCardStaysInsideItsParent()
    {
        var card = new SceneObject("Card") { Rect = Rects.Center(100, 50) };
        world.Add(new SceneObject("Lane") { Rect = Rects.Center(400, 200), Children = [card] });
        card.Rect.LocalPosition = new Vector3(500, -500, 3);
        UIHelpers.ClampPosToParent(card.Rect);
        // The card may move by half the difference in size: (400 - 100) / 2 = 150 across and (200
        // - 50) / 2 = 75 down. The depth is kept.
        card.Rect.LocalPosition.ShouldBe(new Vector3(150, -75, 3));

        card.Rect.Size = new Vector2(600, 50); // no place fits, and nothing may throw in the middle of a drag
        // The limits cross here, since (400 - 600) / 2 is negative, and Math.Clamp would throw for
        // a minimum above its maximum.
        UIHelpers.ClampPosToParent(card.Rect);
    }

    [Fact]
    public void TwoArraysAreShuffledAlike()
    {
        var numbers = Enumerable.Range(0, 20).ToArray();
        var texts = Enumerable.Range(0, 20).Select(static i => $"{i}").ToArray();
        UIHelpers.ShuffleArrays(numbers, texts);
        // Each text still stands beside its number, so both arrays went through the same swaps.
        texts.ShouldBe(numbers.Select(static i => $"{i}"));
        numbers.ShouldNotBe(Enumerable.Range(0, 20));
        numbers.Order().ShouldBe(Enumerable.Range(0, 20));
    }

    [Fact]
    public void EveryCardPropertyHasAnIconOrColour()
    {
        // The loops run over whole enums, so a new member without its icon or colour fails here.
        foreach (var element in Enum.GetValues<Element>())
            UIHelpers.GetElementIcon(element).ShouldNotBeNull();
        // The icons are only fetched, so a null passes and just an exception fails. The colour has
        // to be opaque.
        foreach (var order in Enum.GetValues<Order>())
            (order.Icon(), order.PlainIcon(), order.Colour().A).ShouldSatisfyAllConditions(static it => it.Item3.ShouldBe(1));
        foreach (var family in Enum.GetValues<CardFamily>())
            UIHelpers.GetFamilyIcon(family).ShouldNotBeNull();
        foreach (var rarity in Enum.GetValues<CardAsset.Rarity>())
            rarity.Colour().ShouldNotBe(rarity.TextColour());
        foreach (var button in Enum.GetValues<CustomDialogButton>())
            button.String().ShouldNotBeEmpty();
        for (var i = 0; i < CardBackSprites.Instance.Count; i++)
            UIHelpers.GetCardBackSprite(i).ShouldNotBeNull();
        for (var i = 0; i < PlayMatSprites.Instance.Count; i++)
            UIHelpers.GetPlayMatSprite(i).ShouldNotBeNull();
        // Health runs from 0 to the maximum, both included, which takes one colour more than the
        // maximum.
        HealthColours.Instance.Count.ShouldBe(PlayerState.MaxHealth + 1);
        UIHelpers.GetOrderIcon(Order.Tech).ShouldNotBeNull();
        UIHelpers.GetOrderIcon(Order.Any).ShouldBeNull();
    }

    [Fact]
    public void UnknownCardsCauseNoErrors() =>
        (UIHelpers.GetCardName(-5), UIHelpers.GetCardAsset(-5), UIHelpers.DoesCardHaveElement(-5, Element.Any)).ShouldBe(
            ("UNKNOWN CARD", null, false)
        );
}
