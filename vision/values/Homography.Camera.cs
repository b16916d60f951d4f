namespace Tarvel;

// What follows from a homography with the help of the camera.
public readonly partial record struct Homography
{
    /// <summary>Where a target pixel lies in the rendering camera's viewport: (0, 0) is the lower left, (1, 1) the upper right.</summary>
    public Vector2 TargetToViewportPoint(Vector2 targetSpace, CameraBehaviour cameraBehaviour)
    {
        var camera = cameraBehaviour.VexilCam!;
        var preset = camera.getActivePresetFormat()!;
        var pixel = PerspectiveTransform(targetSpace);
        var direction = new Vector3(
            (2 * pixel.X / preset.width - 1) * camera.getCameraHorizontalFOVRatio(),
            (-2 * pixel.Y / preset.height + 1) * camera.getCameraVerticalFOVRatio(),
            -1
        );
        var rolled = Vector3.Transform(direction, camera.DisplayRoll);
        var clip = Vector4.Transform(rolled, cameraBehaviour.GetEngineCamera().Projection);
        return new Vector2(clip.X, clip.Y) / clip.W * 0.5f + new Vector2(0.5f);
    }

    /// <summary>Places a rectangle that is anchored at its parent's lower left corner over a target pixel.</summary>
    /// <param name="outputTransform">The new parent; null for the camera's preview image.</param>
    public void PositionRectTransform(
        Vector2 targetSpace,
        RectPlacement toPosition,
        CameraBehaviour cameraBehaviour,
        RectPlacement? outputTransform = null
    )
    {
        var viewportPoint = TargetToViewportPoint(targetSpace, cameraBehaviour);
        if (outputTransform is null && cameraBehaviour.output == null)
            throw new VexilVException("If CameraBehaviour.output is unset, you must pass an outputTransform");
        var parent = outputTransform ?? cameraBehaviour.output!.Rect;
        toPosition.Object.SetParent(parent.Object, keepWorldPlacement: false);
        toPosition.AnchoredPosition = viewportPoint * parent.Size;
    }

    /// <summary>The target's pose in the scene camera's frame: its centre in in-game units, and three unit vectors.</summary>
    public void EstimatePose(
        Target2d target,
        VexilCam vexilCam,
        out Vector3 centreOfImage,
        out Vector3 rightAlongImage,
        out Vector3 downAlongImage,
        out Vector3 intoImage
    ) =>
        EstimatePose(
            target.PixelWidth,
            target.PixelHeight,
            target.InGameWidth,
            target.InGameHeight,
            vexilCam,
            out centreOfImage,
            out rightAlongImage,
            out downAlongImage,
            out intoImage
        );

    /// <inheritdoc cref="EstimatePose(Target2d, VexilCam, out Vector3, out Vector3, out Vector3, out Vector3)"/>
    public void EstimatePose(
        int targetPixelWidth,
        int targetPixelHeight,
        float targetInGameWidth,
        float targetInGameHeight,
        VexilCam vexilCam,
        out Vector3 centreOfImage,
        out Vector3 rightAlongImage,
        out Vector3 downAlongImage,
        out Vector3 intoImage
    )
    {
        var preset = vexilCam.getActivePresetFormat()!;
        var camera = CameraIntrinsics.FromOptics(
            preset.width,
            preset.height,
            vexilCam.getCameraFocalLength(),
            vexilCam.getCameraSensorWidth(),
            vexilCam.getCameraSensorHeight()
        );
        var pose = HomographyUtils.EstimatePose(this, targetPixelWidth, targetPixelHeight, targetInGameWidth, targetInGameHeight, camera);

        var roll = vexilCam.DisplayRoll;
        centreOfImage = ToScene(pose.CentreOfImage);
        rightAlongImage = ToScene(pose.RightAlongImage);
        downAlongImage = ToScene(pose.DownAlongImage);
        intoImage = ToScene(pose.IntoImage);

        Vector3 ToScene(Vector3 inEngine) => Vector3.Transform(inEngine with { Y = -inEngine.Y }, roll);
    }
}
