/// <summary>
/// Checks the card target sets the game ships and the tool check that tells when they are out of
/// date. The first test loads each listed set through the file system into a manager and compares
/// the targets with the list. The second saves a record for a few made-up cards, changes them one
/// way each, and reads the messages.
/// </summary>
public class CardTargetSetsTests : VisionTest
{
    [Fact]
    public void TheGamesSetsLoadWithoutAContentServerAndHoldEveryListedCard()
    {
        var files = VexilFS.Instance;
        files.Initialise(
            new VexilFSConfiguration(VexilFSMode.SIMULATED, "", "", "", "", "en", "", "bundles", "bundles"),
            remoteOnlineOnly: true
        );
        World.StepUntil(files.IsReady);
        var list = World.Resources.Get<CardTargetSets>()!;
        var assets = list.References.Select(files.GetAsset).ToList();
        // Acquisition goes on over several steps, and the bytes are read only once each asset has
        // finished.
        World.StepUntil(() => assets.TrueForAll(asset => asset.IsAcquisitionComplete()));

        var manager = new Target2dManager();
        foreach (var asset in assets)
            manager.AddTargetSet(new PreloadedTargetSet("set", asset.GetAsset<byte[]>()));
        manager.ProvideToRecognition2d(new Recognition2d());

        Problems.ShouldBeEmpty();
        // The comparison is ordered, so sets and the cards within them must come out in the order
        // of the list.
        manager.GetTargets().Select(target => target.Name).ShouldBe(list.sets.Values.SelectMany(set => set.Keys));
        manager.GetTargets().ShouldAllBe(target => target.MarkReaderTargetData != null);
    }

    [Fact]
    public void TheCheckNamesCardsWhoseFaceHasChanged()
    {
        var cards = Path.Combine(Directory.CreateDirectory(Path.Combine(Folder, "cards")).FullName, "few.json");
        var pictures = Directory.CreateDirectory(Path.Combine(Folder, "pictures", "cards")).FullName;
        WriteCards(("Same", "a", 1), ("Repainted", "b", 1), ("Reworded", "c", 1), ("Renumbered", "d", 1));
        CardTargetSets.Save(Folder, PrintableCard.ListAll(Folder));
        CardTargetSets.Check(Folder).ShouldBeEmpty();

        // The picture's name is the card's id, and 2 is Repainted. Its entry in the JSON stays the
        // same, so only the picture can give it away.
        File.WriteAllBytes(Path.Combine(pictures, "2.webp"), [1]);
        // Reworded differs in its text and Renumbered in its number, while New has no record at
        // all. Same is untouched and must not be reported.
        WriteCards(("Same", "a", 1), ("Repainted", "b", 1), ("Reworded", "other", 1), ("Renumbered", "d", 2), ("New", "e", 1));

        CardTargetSets
            .Check(Folder)
            .ShouldBe([
                "few: Repainted has changed since its target set was built: run tools/vision targets",
                "few: Reworded has changed since its target set was built: run tools/vision targets",
                "few: Renumbered has changed since its target set was built: run tools/vision targets",
                "few: New is in no target set: run tools/vision targets",
            ]);

        // Ids follow from the position in the list, so entries must keep their places between
        // calls or they would become other cards. With two dollar signs, single braces in the
        // string are plain JSON.
        void WriteCards(params (string Name, string Text, int Corner)[] entries)
        {
            var json = entries.Select(
                (card, i) =>
                    $$"""{ "id": {{i + 1}}, "name": "{{card.Name}}", "type": "Buff", "element": "Fire", "text": "{{card.Text}}", "turns": [{{card.Corner}}] }"""
            );
            File.WriteAllText(cards, $"[{string.Join(',', json)}]");
        }
    }
}
