/// <summary>
/// Calls the static visualisers as mapping code would and inspects the tree of objects they leave
/// in the scene. A call finds its object by the path its arguments spell, and creates it only if
/// there is none.
/// </summary>
public class VisualiserTests : VisionTest
{
    [Fact]
    public void ACameraIsNamedByItsPathAndMovedByALaterCall()
    {
        InitVisualiser.Camera(40, "H", 2, 9, 9, 9, 0, 0, 1, 0, 0, 1, 0, 0, 0);
        InitVisualiser.Camera(40, "H", 2, 1, 2, 3, 0, 1, 1, 0, 0, 0, 0, 1, 0);

        var camera = InitVisualiser.GetRoot(create: false)!.GetAllInChildren<InitCamera>().ShouldHaveSingleItem();
        camera.Object.Name.ShouldBe("InitVisualiserRoot - Frame 40 - H2 - Camera");
        // The position (1, 2, 3) is scaled by ten and its Y is negated.
        camera.Placement.Position.ShouldBe(new Vector3(10, -20, 30));
        camera.Placement.DirectionToWorld(Vector3.UnitZ).X.ShouldBe(1, tolerance: 1e-5);
        camera.pointInPlane.ShouldBe(new Vector3(0, -10, 0));
    }

    [Fact]
    public void AMatchKeepsItsFlagsUntilTheTreeIsDestroyed()
    {
        RelocVisualiser.MapPoint(1, 0, 7, 0, 0, 0, inlier: true, model: false);
        // Flags only accumulate: the false passed here does not clear the inlier set by the first
        // call.
        RelocVisualiser.MapPoint(1, 0, 7, 0, 0, 0, inlier: false, model: true);
        var match = RelocVisualiser.GetRoot(create: false)!.GetInChildren<RelocMapPoint>()!;
        (match.Object.Name, match.inlier, match.model).ShouldBe(("RelocVisualiserRoot - Frame 1 - Iteration 0 - Match 7", true, true));

        // With the old tree gone, the next call has to build a new match, whose flags start out
        // false.
        match.Object.Root.DestroyNow();
        RelocVisualiser.MapPoint(1, 0, 7, 0, 0, 0, inlier: false, model: false);
        RelocVisualiser.GetRoot(create: false)!.GetInChildren<RelocMapPoint>()!.inlier.ShouldBeFalse();
    }
}
