public sealed class DebugMenuTests
{
    [Fact]
    public void TheCardBenchmarkRunsFromTheDebugMenuAndClosesToTheMainMenu()
    {
        using var shell = new TestShell(static world => world.Application.IsDevelopmentBuild = true).StartAtMainMenu();

        // Twice, because the first visit must leave nothing behind that blocks the second.
        for (var visit = 0; visit < 2; visit++)
        {
            shell.Press("Debug");
            shell.WaitFor<ClientDebugMenuUI>();
            shell.Press("Card Benchmark");
            shell.WaitUntil(() => shell.Shows("Loaded in"));
            shell.FindPressable().ShouldAllBe(static control => control.Object.GetInParents<CardRenderBenchmark>() != null);

            if (visit == 0)
                shell.Press("Close");
            else
                shell.Type(Key.Escape);
            shell.WaitFor<ClientMainMenuUI>();
            shell.World.Find<CardRenderBenchmark>().ShouldBeNull();
        }
    }

    [Fact]
    public void EachSampleAwardPlaysOverTheMainMenuAndEnds()
    {
        using var shell = new TestShell(static world => world.Application.IsDevelopmentBuild = true).StartAtMainMenu();

        Play<ClientAwardExperienceUI>("Experience");
        Play<ClientCardLevelUpUI>("Card Levels");
        Play<ClientMissionAwardUI>("New Missions");
        Play<ClientMissionAwardUI>("Mission Rewards");
        Play<ClientAwardStarterUI>("Starter Deck");
        Play<ClientCompleteStarterUI>("All Starter Decks");

        void Play<T>(string entry)
            where T : ClientUISequence
        {
            shell.Press("Debug");
            var menu = shell.WaitFor<ClientDebugMenuUI>();

            // These entries lie beyond the window's edge until the row is scrolled.
            shell.Player.Do(() =>
                menu.Object.GetAllInChildren<FrontEndImageButton>().Single(option => option.Object.Name == entry).button.Click()
            );
            var award = shell.Player.Get(static () => ClientUI.Instance.GetSequence<T>()!);
            shell.WaitUntil(() => award.IsLive);
            shell.WaitFor<ClientMainMenuUI>();

            shell.ClickThroughSequences();
            award.IsLive.ShouldBeFalse();
        }
    }
}
