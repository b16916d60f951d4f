using Tarvel.Infrastructure;

/// <summary>Checks the tables of the current world's content folder. Each problem is one line with file, entry and reason.</summary>
public static class TableCheck
{
    /// <summary>Stops after the first stage that finds problems, because later stages would only repeat them.</summary>
    public static List<string> Run()
    {
        if (TryRead(static () => PayoutCatalog.Instance) is { } catalogProblem)
            return [catalogProblem];

        var resources = World.Current.Resources;
        var problems = KnownTypes
            .ThatAre<Asset>()
            .Select(assetClass => TryRead(() => resources.GetAll(assetClass)))
            .OfType<string>()
            .Distinct()
            .ToList();
        if (problems.Count > 0)
            return problems;

        problems.AddRange(ListCardsWithoutPicture());
        try
        {
            problems.AddRange(EconomyCheck.Run());
            problems.AddRange(StoreCheck.Run());
            problems.AddRange(MissionCheck.Run());
            problems.AddRange(AchievementCheck.Run());
        }
        catch (InvalidDataException exception)
        {
            problems.Add(exception.Message);
        }
        return problems;
    }

    /// <summary>Whether the content has a sprite or a scene of this name.</summary>
    internal static bool HasPicture(string name)
    {
        var pictures = Path.Combine(World.Current.Application.ContentFolder, "pictures");
        return File.Exists(Path.Combine(pictures, "sprites", name + ".webp"))
            || File.Exists(Path.Combine(pictures, "scenes", name + ".webp"));
    }

    private static IEnumerable<string> ListCardsWithoutPicture()
    {
        var contentFolder = World.Current.Application.ContentFolder;
        foreach (var card in PrintableCard.ListAll(contentFolder))
        {
            var id = card.TargetName;
            var cutOut = Path.Combine(contentFolder, "pictures", "heroes", Path.GetFileName(card.PicturePath));
            if (card.Card is { IsHero: true } && !(File.Exists(card.PicturePath) && File.Exists(cutOut)))
                yield return $"{card.SetName}.json: {card} has no picture or no portrait: describe it in content/art/cards.json and heroes.json, then run tools/art cards {id} and tools/art heroes {id}";
            else if (!File.Exists(card.PicturePath))
                yield return $"{card.SetName}.json: {card} has no picture: describe it in content/art/cards.json, then run tools/art cards {id}";
        }
    }

    /// <summary>Returns why some content cannot be read, or null if it can.</summary>
    private static string? TryRead(Func<object> read)
    {
        try
        {
            read();
            return null;
        }
        catch (Exception exception) when (exception is InvalidDataException or InvalidOperationException)
        {
            return exception.Message;
        }
    }
}
