using System.Diagnostics;
using Tarvel.Infrastructure;

public class StorePictureTests : StoreTest
{
    [Fact]
    public void TheStoreOpensWhateverTheWebServerAnswers()
    {
        using var web = new PictureServer();
        (string Product, string Url, string? Log)[] cases =
        [
            ("booster", web.UrlOf("good"), "Downloaded image from"),
            ("booster-astral", web.UrlOf("good"), null),
            ("booster-dread", web.UrlOf("missing"), "server gave response code: 404"),
            ("booster-mountain", web.UrlOf("rubbish"), "rubbish - downloaded data was not valid"),
            ("booster-nature", web.UrlOf("wide"), "wide - downloaded data was not valid"),
            ("booster-storm", web.UrlOf("endless"), "The response is larger than"),
            ("booster-tech", web.UrlOf("slow"), null),
        ];
        OpenStore();
        Shell.Press("Boosters");
        Shell.Wait(0.5);
        EditProducts(products => Array.ForEach(cases, it => products[it.Product]!["imageUrl"] = it.Url));
        Shell.Wait(0.1);

        WaitInRealTime(() => cases.All(it => it.Log is null || IsLogged(it.Log)));
        Shell.UI.OpaqueLoadingScreen.IsShown.ShouldBeTrue();
        Shell.Wait(TextureDownloadCache.TimeoutSeconds);
        WaitInRealTime(() => IsLogged("slow - Request timeout"));
        Shell.WaitFor<ClientStoreUI>();

        cases.Where(it => FindTile(it.Product)!.Get<StoreItemUI>()!.GetImageSprite() is not null).ShouldBe(cases[..2]);
        Shell.Press("Astral Booster");
        Shell.WaitFor<ClientBuyStoreProductUI>();
        web.Requests.Count(static path => path == "good").ShouldBe(1);
    }

    [Fact]
    public void LeavingDuringADownloadReleasesTheCover()
    {
        using var web = new PictureServer();
        EditProduct("booster", "imageUrl", $"\"{web.UrlOf("slow")}\"");
        Shell.Press("Store");
        Shell.WaitUntil(() => Shell.UI.OpaqueLoadingScreen.IsShown);

        ClientBuyStoreProductUI.TryOpen("booster");
        Shell.Wait(1);
        (Shell.UI.OpaqueLoadingScreen.IsShown, Shell.UI.TranslucentLoadingScreen.IsShown).ShouldBe((false, true));
        Shell.UI.SwitchScreen<ClientMainMenuUI>();
        Shell.Wait(1);
        Shell.UI.TranslucentLoadingScreen.IsShown.ShouldBeFalse();
    }

    [Theory]
    [InlineData("")]
    [InlineData("sprite://Coin")]
    [InlineData("sprite://../scenes/mire")]
    [InlineData("file://{content}/pictures/pieces/coin.webp")]
    public void AnUnusableAddressFailsAtOnce(string url)
    {
        List<Sprite?> answers = [];
        StoreImages.Request(url.Replace("{content}", Application.FindContent()), answers.Add);
        answers.ShouldBe([null]);
    }

    private bool IsLogged(string text) => Shell.Cluster.LogLines.Any(line => line.Contains(text));

    /// <summary>The clock stands still meanwhile, or a download would time out on a busy machine.</summary>
    private void WaitInRealTime(Func<bool> condition)
    {
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            waited.Elapsed.ShouldBeLessThan(TimeSpan.FromMinutes(2));
            Shell.Cluster.Step(seconds: 0);
            MainLoop.Sleep(0.005);
        }
    }
}
