/*
 * Tests how profile blocks are loaded, upgraded, compared and saved. JsonGameBlock is tested alone
 * with stored JSON, the registry with a list of partly faulty types, and the components together
 * on one entity. The blocks come from TextBlock, whose single text shows what happened to the
 * data.
 */
using Newtonsoft.Json.Linq;

public sealed class ProfileBlockTests : StorageTest
{
    /// <summary>
    /// From version 1 the route 1&gt;3, 3&gt;4 takes two steps and beats the three single ones. An
    /// upgraded block is dirty, so that its new form gets saved, while one already at version 4 is
    /// unchanged and clean.
    /// </summary>
    [Theory]
    [InlineData(1, "a 1>3 3>4", true)]
    [InlineData(2, "a 2>3 3>4", true)]
    [InlineData(4, "a", false)]
    public void ALoadedBlockTakesTheShortestChainOfUpgrades(int storedVersion, string expected, bool isDirty)
    {
        var block = new JsonGameBlock("Notes", storedVersion, TextBlock.Json("a"), "key");

        ((string?)JObject.Parse(block.BlockData!)["text"]).ShouldBe(expected);
        block.BlockVersion.ShouldBe(4);
        block.IsDirty.ShouldBe(isDirty);
    }

    [Fact]
    public void ABlockOfANewerBuildNeverTakesData()
    {
        // Diary is at version 1 here, so stored version 2 comes from a newer build. The block
        // refuses the update and stays clean, so the newer data isn't overwritten on saving.
        var block = new JsonGameBlock("Diary", 2, TextBlock.Json("future"), "key");

        block.UpdateBlockObjectToSave(1, TextBlock.Json("new"));

        block.IsFromNewerBuild.ShouldBeTrue();
        block.BlockData.ShouldBeNull();
        block.IsDirty.ShouldBeFalse();
    }

    /// <summary>
    /// In the second case B differs from the loaded A, the next A differs from the saved B, and the
    /// last A equals what was just saved. With nothing loaded the first export is always dirty.
    /// </summary>
    [Theory]
    [InlineData("A", "A A", "clean clean")]
    [InlineData("A", "B A A", "dirty dirty clean")]
    [InlineData(null, "A B", "dirty dirty")]
    public void ABlockIsDirtyWhenItDiffersFromWhatWasLoadedOrSaved(string? loaded, string exports, string expected)
    {
        var block = new JsonGameBlock("Diary", 1, loaded is null ? null : TextBlock.Json(loaded), "key");

        var states = new List<string>();
        foreach (var text in exports.Split(' '))
        {
            block.UpdateBlockObjectToSave(1, TextBlock.Json(text));
            states.Add(block.IsDirty ? "dirty" : "clean");
            // Stands for a save: the text just exported becomes what the next one is compared
            // with.
            block.IsDirty = false;
        }

        states.ShouldBe(expected.Split(' '));
    }

    [Fact]
    public void TheRegistryReportsBadDeclarations()
    {
        // The order matters: DiaryBlock comes first and keeps the id, so SecondDiary is the
        // duplicate. The errors follow the order of the types.
        World.Set(new ProfileBlockRegistry([typeof(DiaryBlock), typeof(SecondDiary), typeof(TextBlock), typeof(MissingUpgrade)]));

        Profile.BlockType("Diary").ShouldBe(typeof(DiaryBlock));
        // A rejected type has no version, which is reported as -1.
        Profile.BlockVersion(typeof(SecondDiary)).ShouldBe(-1);
        Errors.Count.ShouldBe(4);
        Errors[0].ShouldContain("duplicate id Diary");
        Errors[1].ShouldContain("missing ProfileBlockAttribute");
        Errors[2].ShouldContain("No upversion path from version 1 to current version 2");
    }

    [Fact]
    public void ContainersImportTheirOwnBlockAndExportTheProfileDocument()
    {
        var entity = World.Add(new SceneObject { Components = [new NotesBlock(), new ProfileIdComponent(), new DiaryBlock()] });

        // Nothing is stored for Notes, so it exports its default text, yet with the current
        // version 4. The blocks appear in component order, and the id component adds none of its
        // own.
        Profile.ApplyProfile(entity, name => name == "Diary" ? TextBlock.Json("stored") : null);

        entity
            .Get<ProfileIdComponent>()!
            .SerialiseSaveProfile()
            .ShouldBe("""{"Notes":{"version":4,"data":{"text":"new"}},"Diary":{"version":1,"data":{"text":"stored"}}}""");
    }

    // Abstract, so that the registries of other tests do not find them.
    [ProfileBlock("Diary", 1)]
    private abstract class SecondDiary : TextBlock;

    [ProfileBlock("Gap", 2, 1)]
    private abstract class MissingUpgrade : TextBlock;
}
