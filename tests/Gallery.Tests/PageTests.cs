using Gallery;

[assembly: AssemblyFixture(typeof(HiddenWindow))]

public class PageTests(HiddenWindow hiddenWindow)
{
    public static IEnumerable<TheoryDataRow<string>> Pages => Page.All.Select(static page => new TheoryDataRow<string>(page.Name));

    [Theory]
    [MemberData(nameof(Pages))]
    public void LooksAsApproved(string name)
    {
        var page = Page.All.Single(page => page.Name == name);
        var pictures = hiddenWindow.Do(window => Visitor.Visit(window, page));
        // All pictures are compared first, so that one run shows all that changed.
        var errors = new List<string>();
        foreach (var (moment, picture) in pictures)
        {
            try
            {
                ApprovedScreenshot.Check(picture, moment, page.ToleratedPixels);
            }
            catch (ScreenshotException exception)
            {
                errors.Add(exception.Message);
            }
        }
        if (errors.Count > 0)
            Assert.Fail(string.Join(Environment.NewLine, errors));
    }
}
