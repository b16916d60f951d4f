/// <summary>
/// Runs the card render benchmark in a TestScene and checks its 48 slots: which cards and texture
/// sizes a fill yields, the time and frame rate it reports, and what happens when the card list
/// ends early.
/// </summary>
public sealed class CardRenderBenchmarkTests : IDisposable
{
    private readonly TestScene scene = new(static () => CardRenderBenchmark.Build(onClose: null));

    private CardRenderBenchmark Benchmark => scene.Find<CardRenderBenchmark>();

    public void Dispose() => scene.Dispose();

    [Theory]
    [InlineData("Render HD", CardCam.CARD_RENDER_WIDTH_HD)]
    [InlineData("Render SD", CardCam.CARD_RENDER_WIDTH_SD)]
    public void AFillStartsFromAnEmptyCacheAndReportsItsTime(string button, int textureWidth)
    {
        scene.Wait(1);
        scene.Click(button);
        UICardManager.GetTextureInfo()!.Count.ShouldBeLessThan(2);
        Benchmark.loadingTimeDisplay.IsLive.ShouldBeFalse();

        scene.Wait(3);
        Benchmark.m_cards.Select(static slot => slot.m_card!.Asset!.id).ShouldBe(CardRenderData.GetCardList().Take(48));
        UICardManager.GetTextureInfo()!.Values.Select(static texture => texture.Width).ShouldBe(Enumerable.Repeat(textureWidth, 48));
        Benchmark.loadingTimeDisplay.IsLive.ShouldBeTrue();
        // 48 cards at one frame of 0.05 s each make 2.40 s.
        Benchmark.loadingTimeDisplay.Text.ShouldBe("Loaded in 2.40 seconds");

        scene.World.Step(0);
        // One frame of 0.05 s gives 1 / 0.05 = 20.
        Benchmark.fpsDisplay.Text.ShouldBe("FPS: 20");
    }

    [Fact]
    public void SlotsPastTheLastCardStayAsTheyAre()
    {
        // Starting at the last card leaves one card for slot 0 and none for the others.
        Benchmark.SetCards(CardRenderData.GetCardList().Count - 1);
        scene.Wait(3);
        Benchmark.m_cards[0].m_card!.Asset!.id.ShouldBe(CardRenderData.GetCardList()[^1]);
        Benchmark.m_cards[^1].m_card!.Asset.ShouldBeNull();
    }
}
