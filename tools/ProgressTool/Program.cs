const int DefaultDays = 90;

using var cluster = new TestCluster();
switch (args)
{
    case ["onboarding"]:
        new OnboardingJourney(cluster).Run();
        break;
    case ["collection"]:
        new CollectionSimulation(cluster).Run(DefaultDays);
        break;
    case ["collection", var text] when int.TryParse(text, out var days) && days > 0:
        new CollectionSimulation(cluster).Run(days);
        break;
    default:
        Console.Error.WriteLine(
            """
            usage: tools/progress onboarding          prints a new player's first hour, and then a day, a week and a season
                   tools/progress collection [DAYS]   prints the collection of a player who plays five matches a day
            """
        );
        return 2;
}

cluster.Errors.ForEach(Console.Error.WriteLine);
return cluster.Errors.Count == 0 ? 0 : 1;
