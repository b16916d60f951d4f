namespace Tarvel;

/// <content>The oldest queued frame, and the preview that shows it.</content>
public sealed partial class VexilCam
{
    /// <summary>Where a frame's first row lies.</summary>
    public enum ImageOrigin
    {
        BOTTOM_LEFT = 0,
        TOP_LEFT = 1,
    }

    public enum NativePixelFormat
    {
        U8_BGRA = 0,
        U8_RGBA = 1,
        U8_YUV = 2,
        U8_LUMINANCE = 3,
        NONE = 4,
        U8_ARGB = 5,
    }

    // The codes of two texture formats.
    public const int NV21 = int.MaxValue;
    public const int _420YpCbCr8 = int.MaxValue - 1;

    private ReadOnlyMemory<byte>? oldestFrameYUV;
    private ReadOnlyMemory<byte>? oldestFrameRGBA;
    private ByteTexture? cameraOutputComponentMainTexture;
    private ByteTexture? cameraOutputComponentSecondTexture;

    /// <summary>Null before <see cref="activate"/>.</summary>
    public Material? cameraOutputMaterial { get; private set; }

    private ReadOnlySpan<byte> OldestYUV => (oldestFrameYUV ??= Plugin.getOldestFrameYUV(Preset.width, Preset.height)).Span;

    private ReadOnlySpan<byte> OldestRGBA => (oldestFrameRGBA ??= Plugin.getOldestFrameRGBA(Preset.width, Preset.height)).Span;

    public int getNativeTextureFormat() => NV21;

    public int getAvailableFrameCount() => Plugin.getAvailableFrameCount();

    public void discardOldestFrame()
    {
        ForgetOldestFrame();
        Plugin.discardOldestFrame();
    }

    /// <param name="pixels">The plug-in's own NV21 bytes, valid until the frame is discarded.</param>
    public NativePixelFormat getOldestFrameRaw(out ReadOnlySpan<byte> pixels)
    {
        pixels = OldestYUV;
        return NativePixelFormat.U8_YUV;
    }

    public NativePixelFormat getOldestFrameYUVCopy(byte[] bytes)
    {
        CheckSize(bytes, YUVUtils.getNV21ByteSize(Preset.width, Preset.height));
        OldestYUV[..bytes.Length].CopyTo(bytes);
        return NativePixelFormat.U8_YUV;
    }

    public NativePixelFormat getOldestFrame4ChannelCopy(byte[] bytes)
    {
        CheckSize(bytes, Preset.width * Preset.height * 4);
        OldestRGBA[..bytes.Length].CopyTo(bytes);
        return NativePixelFormat.U8_RGBA;
    }

    /// <summary>In milliseconds.</summary>
    public long getOldestFrameTimestamp() => Plugin.getOldestFrameTimestamp();

    /// <summary>Loads the luminance into a texture of one channel, and the chroma into one of two at half the size.</summary>
    public void getOldestFrameEngineTextureYUV(Texture y, Texture uv)
    {
        if (y is not ByteTexture { Channels: 1 } luminance || uv is not ByteTexture { Channels: 2 } chroma)
            throw new InvalidOperationException("VexilCam: Provided textures are not of Alpha8 or RGBA4444 formats");
        var pixelCount = Preset.width * Preset.height;
        luminance.Load(OldestYUV[..pixelCount]);
        chroma.Load(OldestYUV.Slice(pixelCount, pixelCount / 2));
    }

    public void getOldestFrameEngineTexture4Channel(Texture texture) =>
        throw new InvalidOperationException("VexilCam: Current platform does not support RGBA/BGRA/ARGB textures");

    public void prepareCameraPreviewTextures()
    {
        var (_, width, height, _) = Preset;
        if (cameraOutputComponentMainTexture is { } main && main.Width == width && main.Height == height)
            return;
        cameraOutputComponentMainTexture = new ByteTexture(width, height, channels: 1) { IsPixelated = true };
        cameraOutputComponentSecondTexture = new ByteTexture(width / 2, height / 2, channels: 2) { IsPixelated = true };
    }

    /// <summary>Uploads the oldest frame, if there is one, to <see cref="cameraOutputMaterial"/>.</summary>
    public void updateCameraPreviewMaterial()
    {
        if (!activated)
            throw new InvalidOperationException("VexilCam: Cannot call updateCameraPreviewMaterial() before calling activate()");
        if (getAvailableFrameCount() == 0)
            return;
        prepareCameraPreviewTextures();
        getOldestFrameEngineTextureYUV(cameraOutputComponentMainTexture!, cameraOutputComponentSecondTexture!);
        cameraOutputMaterial!.Shader = VexilCamResources.Instance.previewNV21;
        cameraOutputMaterial.Set("_MainTex", cameraOutputComponentMainTexture!);
        cameraOutputMaterial.Set("_UVChannels", cameraOutputComponentSecondTexture!);
    }

    private static void CheckSize(byte[] bytes, int expectedLength)
    {
        if (bytes.Length != expectedLength)
            throw new ArgumentException("VexilCam: Provided array not correct size to contain captured frame");
    }

    private void ForgetOldestFrame()
    {
        oldestFrameYUV = null;
        oldestFrameRGBA = null;
    }
}
