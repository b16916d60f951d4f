namespace Tarvel;

/// <content>
/// The preview: a quad with the frame stands at the back of a rendering camera whose projection matches the real one. So
/// scene content at an estimated pose lies on its card.
/// </content>
public sealed partial class CameraBehaviour
{
    /// <summary>The quad's distance as a share of the far plane's. Any closer to that, and rounding would clip it.</summary>
    private const float QuadDepthShare = 0.99f;
    private const string MainCameraTag = "MainCamera";

    private SceneObject? autoCreatedCameraObject;
    private RenderTexture? cameraOutputTexture;
    private Color? originalBackground;
    private bool initialisedEngineCamera;

    /// <summary>Raised after each frame that is shown.</summary>
    public event Action? OnCameraPreviewUpdated;

    /// <summary>The rendering camera; one is created on demand if it is null. The quad lies on this camera's layer.</summary>
    public Camera? engineCamera { get; set; }

    /// <summary>Shows what the rendering camera draws. If it is null, that camera draws to the screen.</summary>
    public RawImage? output { get; set; }

    /// <summary>Whether the frame is cropped to fill the output instead of being stretched.</summary>
    public bool clipToPreserveAspect { get; set; } = true;

    /// <summary>Whether the render texture has the forced width and height instead of the capture format's.</summary>
    public bool ForceRenderTargetSize { get; set; }

    public int ForceRenderTargetWidthLandscape { get; set; }

    public int ForceRenderTargetHeightLandscape { get; set; }

    /// <summary>The intrinsics that the projection uses. Null uses the format's field of view.</summary>
    public CameraIntrinsics? DetectedIntrinsics { get; set; }

    /// <summary>Null until the preview is first placed.</summary>
    public SceneObject? CameraOutputQuad { get; private set; }

    /// <summary>While this is off, frames still go to the engine, but are not shown.</summary>
    public bool RenderCameraOutput
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!value)
                RestoreBackground();
            CameraOutputQuad?.IsActive = value;
        }
    } = true;

    /// <summary>Shows the oldest frame and discards it.</summary>
    public void ExecuteCameraPreview()
    {
        var camera = VexilCam!;
        if (camera.getAvailableFrameCount() == 0)
            throw new VexilVException("ExecuteCameraPreview() should not be called when no camera frames are available");
        try
        {
            if (!RenderCameraOutput)
                return;
            camera.updateCameraPreviewMaterial();
            CreateCameraOutputTexture();
            PositionCameraOutput();
            OnCameraPreviewUpdated?.Invoke();
        }
        finally
        {
            // A handler may have switched the vision object off.
            if (camera.captureActive)
                camera.discardOldestFrame();
        }
    }

    public Camera GetEngineCamera()
    {
        if (engineCamera == null)
        {
            engineCamera = new Camera();
            autoCreatedCameraObject = World.Add(new SceneObject("VexilVCamera") { Layer = Object.Layer, Components = [engineCamera] });
        }
        else if (autoCreatedCameraObject != null && engineCamera.Object != autoCreatedCameraObject)
        {
            autoCreatedCameraObject.Destroy();
            autoCreatedCameraObject = null;
        }

        if (!initialisedEngineCamera)
            originalBackground = engineCamera.Background;
        initialisedEngineCamera = true;
        return engineCamera;
    }

    /// <summary>Width over height of the camera's picture as the display shows it.</summary>
    public float GetCameraAspect() => VexilCam!.IsRotated ? 1 / VexilCam.getCameraAspect() : VexilCam.getCameraAspect();

    /// <summary>The viewport position of a point in camera space, within the uncropped picture, and its depth.</summary>
    public Vector3 CameraLocalToViewportPoint(Vector3 point)
    {
        var horizontal = VexilCam!.getCameraHorizontalFOVRatio();
        var vertical = VexilCam.getCameraVerticalFOVRatio();
        var ratios = VexilCam.IsRotated ? new Vector2(vertical, horizontal) : new Vector2(horizontal, vertical);
        return new Vector3((new Vector2(point.X, point.Y) / point.Z / ratios + Vector2.One) * 0.5f, point.Z);
    }

    /// <summary>
    /// Points the rendering camera at a texture that <see cref="output"/> shows, or at the screen without one.
    /// </summary>
    public void CreateCameraOutputTexture()
    {
        var camera = GetEngineCamera();
        autoCreatedCameraObject?.Tag = output == null ? MainCameraTag : "Untagged";
        if (output == null)
        {
            ReleaseOutputTexture();
            return;
        }

        var preset = VexilCam!.getActivePresetFormat()!;
        var (width, height) = ForceRenderTargetSize
            ? (ForceRenderTargetWidthLandscape, ForceRenderTargetHeightLandscape)
            : (preset.width, preset.height);
        if (VexilCam.IsRotated)
            (width, height) = (height, width);
        if (width <= 0 || height <= 0)
        {
            logger.LogWarning("CameraBehaviour: Failed to create RenderTexture for camera output");
            return;
        }

        if (cameraOutputTexture?.Width != width || cameraOutputTexture.Height != height)
            cameraOutputTexture = new RenderTexture(width, height) { Name = "Camera output" };
        // Setting the target re-sorts the whole scene.
        if (camera.Target != cameraOutputTexture)
            camera.Target = cameraOutputTexture;
        output.Picture = cameraOutputTexture;
    }

    /// <summary>Fits the rendering camera's projection and the quad to the real camera.</summary>
    public void PositionCameraOutput()
    {
        var camera = GetEngineCamera();
        if (CameraOutputQuad == null)
        {
            var view = MeshView.Quad();
            view.Material = VexilCam!.cameraOutputMaterial;
            view.Order = short.MinValue;
            CameraOutputQuad = new SceneObject("VexilVCameraOutput") { Layer = camera.Object.Layer, Components = [view] };
        }
        CameraOutputQuad.SetParent(camera.Object, keepWorldPlacement: false);

        var (centre, size) = DetectedIntrinsics is { } intrinsics ? FitToIntrinsics(camera, intrinsics) : FitToFieldOfView(camera);
        var device = VexilCam!.getActiveDevice()!;
        if (device.horizontallyMirrored)
            size.X = -size.X;
        if (device.imageOrigin == VexilCam.ImageOrigin.TOP_LEFT)
            size.Y = -size.Y;

        var depth = camera.Far * QuadDepthShare;
        var placement = CameraOutputQuad.Placement;
        placement.LocalRotation = VexilCam.DisplayRoll;
        placement.LocalPosition = new Vector3(centre, 1) * depth;
        placement.LocalScale = new Vector3(size * depth, 1);
        camera.Background = null;
    }

    /// <returns>The picture's centre, and its size before it is turned with the display, both at a depth of 1.</returns>
    private (Vector2 Centre, Vector2 Size) FitToIntrinsics(Camera camera, CameraIntrinsics intrinsics)
    {
        var preset = VexilCam!.getActivePresetFormat()!;
        var (focalX, focalY, centreX, centreY) = intrinsics;
        var left = -centreX / focalX;
        var right = (preset.width - centreX) / focalX;
        var top = centreY / focalY;
        var bottom = -(preset.height - centreY) / focalY;
        var size = new Vector2(right - left, top - bottom);
        for (var angle = 0; angle < VexilCam.getCurrentOrientation(); angle += 90)
            (left, right, top, bottom) = (-top, -bottom, right, left);

        var crop = Vector2.One;
        if (clipToPreserveAspect && GetOutputAspect() is { } outputAspect)
        {
            var ratio = GetCameraAspect() / outputAspect;
            crop = ratio < 1 ? new Vector2(1, ratio) : new Vector2(1 / ratio, 1);
        }

        var (near, far) = (camera.Near, camera.Far);
        camera.Projection = new Matrix4x4
        {
            M11 = 2 / ((right - left) * crop.X),
            M22 = 2 / ((top - bottom) * crop.Y),
            M31 = (right + left) / (right - left),
            M32 = (top + bottom) / (top - bottom),
            M33 = -(far + near) / (far - near),
            M34 = -1,
            M43 = -2 * far * near / (far - near),
        };
        return (new Vector2(right + left, top + bottom) / 2, size);
    }

    /// <inheritdoc cref="FitToIntrinsics"/>
    private (Vector2 Centre, Vector2 Size) FitToFieldOfView(Camera camera)
    {
        var halfSize = new Vector2(VexilCam!.getCameraHorizontalFOVRatio(), VexilCam.getCameraVerticalFOVRatio());
        var halfHeight = VexilCam.IsRotated ? halfSize.X : halfSize.Y;
        var pictureAspect = GetCameraAspect();
        camera.ResetProjection();
        camera.Aspect = pictureAspect;
        if (clipToPreserveAspect)
        {
            if (GetOutputAspect() is { } outputAspect)
                camera.Aspect = outputAspect;
            else
                camera.ResetAspect();
            halfHeight *= Math.Min(1, pictureAspect / camera.Aspect);
        }
        camera.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(halfHeight));
        return (Vector2.Zero, 2 * halfSize);
    }

    /// <summary>Null without an output, and while it has not been laid out.</summary>
    private float? GetOutputAspect() => output != null && output.Rect.Size is { X: > 0, Y: > 0 } size ? size.X / size.Y : null;

    private void RestoreBackground()
    {
        if (initialisedEngineCamera && engineCamera != null)
            engineCamera.Background = originalBackground;
    }

    private void ReleaseOutputTexture()
    {
        if (cameraOutputTexture is null)
            return;
        if (engineCamera != null && engineCamera.Target == cameraOutputTexture)
            engineCamera.Target = null;
        if (output != null && output.Picture == cameraOutputTexture)
            output.Picture = null;
        cameraOutputTexture = null;
    }

    private void DestroyPreview()
    {
        RestoreBackground();
        ReleaseOutputTexture();
        CameraOutputQuad?.Destroy();
        CameraOutputQuad = null;
        if (autoCreatedCameraObject != null && engineCamera?.Object == autoCreatedCameraObject)
            engineCamera = null;
        autoCreatedCameraObject?.Destroy();
        autoCreatedCameraObject = null;
    }
}
