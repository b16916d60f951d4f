namespace Tarvel;

/// <summary>
/// Creates the plug-in of each <see cref="VexilCam"/> of a world. Tests supply their input through it.
/// </summary>
public sealed class CameraPlugins
{
    public Func<ICameraPlugin> Create { get; set; } = static () => new CameraPlugin(CameraConfig.Load().CreateSource());

    /// <summary>Makes a source the camera of the current world, from the next start of the vision object on.</summary>
    public static void Use(IFrameSource source) => World.Current.Get<CameraPlugins>().Create = () => new CameraPlugin(source);
}
