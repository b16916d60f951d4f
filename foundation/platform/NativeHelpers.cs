namespace Tarvel;

public enum NativeArchitecture
{
    ARM,
    X86,
    OTHER,
}

public sealed class NativeHelpers : MonoSingleton<NativeHelpers>
{
    public NativeArchitecture GetNativeArchitecture()
    {
        var abi = DevicePlatform.Current.GetAbi();
        return abi.StartsWith("arm", StringComparison.Ordinal) ? NativeArchitecture.ARM
            : abi.StartsWith("x86", StringComparison.Ordinal) ? NativeArchitecture.X86
            : NativeArchitecture.OTHER;
    }

    public bool CanOpenURL(string url) => DevicePlatform.Current.CanOpenUrl(url);

    public string GetDeviceID() => DevicePlatform.Current.GetDeviceId();

    /// <summary>Returns whether large assets are delivered in separate expansion files. Ours never are.</summary>
    public bool UseAndroidExpansionFiles() => false;

    public void ShareUrl(string dialogTitle, string explanationText, string url) =>
        DevicePlatform.Current.ShareUrl(dialogTitle, explanationText, url);
}
