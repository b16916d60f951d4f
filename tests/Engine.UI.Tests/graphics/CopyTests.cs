using System.Numerics;
using static Engine.UI.Rects;

public class CopyTests
{
    [Fact]
    public void ACopyShowsTheSamePictureInTheSamePlace()
    {
        var label = new Label("3 <b>Ember</b>") { Size = 30, Color = Color.Yellow };
        var row = new SceneObject("Row")
        {
            Rect = At(0, 1, 200, 60, x: 20, y: -30),
            Components = [new Image { Color = new Color(0.2f, 0.3f, 0.6f) }],
            Children =
            [
                new("Name") { Rect = Fill(8), Components = [label] },
                new("Stone")
                {
                    Rect = Right(40),
                    Components = [new Image { Color = Color.Red }, new Button()],
                    Placement = { LocalRotation = Quaternion.About(Vector3.UnitZ, 30) },
                },
            ],
        };
        using var page = new Page(row, new SceneObject("Layer") { Rect = Stretch(0.5f, 0.5f, left: 0.5f) });
        page.Step();
        label.Text = "2 <b>Gale</b>";
        var original = Picture(page);

        var copy = row.Copy(page.Root.Children[1], keepWorldPlacement: true);
        row.IsActive = false;
        Picture(page).ShouldBe(original);
        copy.IsActive = false;
        Picture(page).ShouldNotBe(original);
    }

    private static byte[] Picture(Page page)
    {
        var path = Path.GetTempFileName();
        page.SavePng(path);
        var bytes = File.ReadAllBytes(path);
        File.Delete(path);
        return bytes;
    }
}
