/*
 * Validates the store, the daily deals and the adverts, both each on its own and against each
 * other. Run first reads all three files, then checks products, layout, deals and adverts in turn,
 * and also reports products that no player could see. Read turns any failure to load into an
 * InvalidDataException that names the file, which ends the whole check. The other methods yield
 * reasons without a file name, which Run adds.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>Finds mistakes in the store, the daily deals and the adverts. A running server would drop or ignore them silently.</summary>
internal static class StoreCheck
{
    private const string SpriteScheme = "sprite://";
    /// <summary>
    /// Texts and advert pictures are checked in this language only.
    /// </summary>
    private const string Language = "en";

    /// <summary>Refuses misspelt keys, which a server ignores.</summary>
    private static readonly JsonSerializer StrictReader = JsonSerializer.Create(
        new() { MissingMemberHandling = MissingMemberHandling.Error }
    );

    /// <summary>
    /// This is an iterator, so the files are read, and a failure is thrown, only when the caller
    /// enumerates the result.
    /// </summary>
    public static IEnumerable<string> Run()
    {
        // All three files are read before the first mistake is yielded, because the later checks
        // compare them with each other.
        var store = Read(
            StoreConfigManager.FileName,
            static file => StoreConfig.FromJson(file.Required<JObject>("config"), MissingMemberHandling.Error)
        );
        var deals = Read(DailyDeals.FileName, static file => file.ToObject<DailyDeals>(StrictReader)!);
        var adverts = Read(
            AdvertConfigManager.FileName,
            static file => file.Required<JObject>("config").ToObject<AdvertConfig>(StrictReader)!
        );

        foreach (var mistake in store.FindMistakes())
            yield return $"{StoreConfigManager.FileName}: {mistake}";
        foreach (var (productId, product) in store.Products)
        {
            // Several prices of one product can yield the same sentence, for example two negative
            // ones, so repeats are dropped.
            foreach (var reason in CheckProduct(product).Distinct())
                yield return $"{StoreConfigManager.FileName}: {productId}: {reason}";
        }
        // One set goes through the whole recursion, so directory ids must be unique in the entire
        // tree and not just among siblings.
        foreach (var problem in CheckLayout(store.Layout, directoryIds: []))
            yield return $"{StoreConfigManager.FileName}: {problem}";
        // A deal refers to its product by name, which must be a key of the store's products.
        foreach (var deal in deals.Candidates.Where(deal => !store.Products.ContainsKey(deal.Name)))
            yield return $"{DailyDeals.FileName}: {deal.Name}: there is no such product";

        // An advert opens its product without the layout.
        var shownIds = store
            .Layout.ListProductIds()
            .Concat(deals.Candidates.Select(static deal => deal.Name))
            .Concat(adverts.Adverts.Values.Select(static advert => advert.TargetId));
        // What remains is named by no layout entry, deal or advert.
        foreach (var productId in store.Products.Keys.Except(shownIds))
            yield return $"{StoreConfigManager.FileName}: {productId}: nobody can see it, because neither the layout nor {DailyDeals.FileName} names it";

        foreach (var (locationId, advert) in adverts.Adverts)
        {
            // Only adverts of type "product" must name a product. The targets of other types are
            // not checked.
            if (advert.TargetType == "product" && !store.Products.ContainsKey(advert.TargetId))
                yield return $"{AdvertConfigManager.FileName}: {locationId}: there is no product '{advert.TargetId}'";
            foreach (var problem in CheckPicture(advert.GetImageUrl(Language)))
                yield return $"{AdvertConfigManager.FileName}: {locationId}: {problem}";
        }
    }

    /// <summary>
    /// Puts the file name in front of the message and keeps the first exception as the inner one.
    /// Exceptions of other types pass through unchanged.
    /// </summary>
    private static T Read<T>(string fileName, Func<JObject, T> convert)
    {
        try
        {
            return convert(SimpleJsonLoader.ParseJObject(File.ReadAllText(ServerSystemConfig.FindChangeInProductionFile(fileName))));
        }
        catch (Exception exception) when (exception is JsonException or IOException or InvalidDataException)
        {
            throw new InvalidDataException($"{fileName}: {exception.Message}", exception);
        }
    }

    private static IEnumerable<string> CheckProduct(StoreProductServer product)
    {
        if (!product.Name.ContainsKey(Language) || !product.Description.ContainsKey(Language))
            yield return "it needs a name and a description in English";
        foreach (var problem in CheckPicture(product.ImageUrl))
            yield return problem;
        if (product.Items.Count == 0 || product.BasePrice.Count == 0)
            yield return "it needs an item and a price";

        foreach (var (payoutId, count) in product.Items.Where(static item => item.Value < 1))
            yield return $"it grants {count} of '{payoutId}'";
        // Base prices run through the same loop as offers, so both are tested for negative values.
        // A base price is compared with itself and so never counts as dearer. With a base price of
        // 100, an offer of 100 passes and one of 120 is reported.
        foreach (var (currencyId, price) in product.BasePrice.Concat(product.Offers.SelectMany(static offer => offer.Prices)))
        {
            if (!product.BasePrice.TryGetValue(currencyId, out var basePrice))
                yield return $"an offer names '{currencyId}', which has no base price";
            else if (price > basePrice)
                yield return $"an offer of {price} '{currencyId}' is dearer than the base price";
            if (price < 0)
                yield return "a price is negative";
        }

        // Offers and windows are both periods, so one test covers them. A period that ends at the
        // moment it starts is reported too.
        if (product.Offers.Concat<StorePeriod>(product.Availability.Windows).Any(static period => period.EndTime <= period.StartTime))
            yield return "an offer or window ends before it starts";
        var hasWindows = product.Availability.AvailabilityType == StoreProductAvailabilityType.WindowBased;
        // A product without a purchase limit passes, because null equals no limit type.
        if (product.PurchaseLimit?.PurchaseLimitType == StoreProductPurchaseLimitType.PerAvailabilityWindow && !hasWindows)
            yield return "its limit is per window, but it has no windows";
    }

    /// <summary>
    /// Descends depth first through the directories. Entries that are not directories yield
    /// nothing.
    /// </summary>
    private static IEnumerable<string> CheckLayout(StoreLayoutEntry entry, HashSet<string> directoryIds)
    {
        if (!entry.IsDirectory)
            yield break;
        // Add returns false for an id that is already in the set, so the second directory with
        // that id is the one reported.
        if (!directoryIds.Add(entry.Id))
            yield return $"{entry.Id}: two directories have this id";
        if (!entry.TryGetName(Language, out _) || !entry.TryGetDescription(Language, out _))
            yield return $"{entry.Id}: it needs a name and a description in English";
        foreach (var problem in CheckPicture(entry.ImageUrl))
            yield return $"{entry.Id}: {problem}";
        foreach (var problem in entry.Entries.SelectMany(child => CheckLayout(child, directoryIds)))
            yield return problem;
    }

    private static IEnumerable<string> CheckPicture(string? url)
    {
        var isMissing =
            url?.StartsWith(SpriteScheme, StringComparison.Ordinal) == true
                ? !TableCheck.HasPicture(url[SpriteScheme.Length..])
                : url is not null && !url.StartsWith("http", StringComparison.Ordinal);
        if (isMissing)
            yield return $"there is no picture '{url}': give a web address, or {SpriteScheme} and a name";
    }
}
