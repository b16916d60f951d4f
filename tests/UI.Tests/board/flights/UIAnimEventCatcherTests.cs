public class UIAnimEventCatcherTests
{
    [Fact]
    public void EventsAreAddedOnlyWhileEnabledAndAMissingClipIsReported()
    {
        var calls = 0;
        var clip = new Clip("Wave") { Length = 1 };
        var catcher = new UIAnimEventCatcher { m_AnimData = [new("Missing", 0, static () => { }), new("Wave", 0.1f, () => calls++)] };
        using var page = new Page(new SceneObject { Components = [new Animator { Clips = [clip] }, catcher] });

        catcher.PlayAnim("Wave");
        page.Step(0.2);
        page.Step(0.2);
        catcher.IsEnabled = false;

        calls.ShouldBe(1);
        clip.Events.ShouldBeEmpty();
        page.Errors.ShouldHaveSingleItem().ShouldContain("Animation: Missing not found!");
        page.Errors.Clear();
    }
}
