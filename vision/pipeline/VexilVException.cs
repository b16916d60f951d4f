namespace Tarvel;

/// <summary>A misuse of the vision layer.</summary>
public class VexilVException : Exception
{
    public VexilVException() { }

    public VexilVException(string message)
        : base(message) { }

    public VexilVException(string message, Exception innerException)
        : base(message, innerException) { }
}

public sealed class VexilVAlreadyCreatedException() : VexilVException("VexilV already created");

public sealed class VexilVNotCreatedException() : VexilVException("VexilV not created - please create before calling other functions");

public sealed class VexilVConfigException() : VexilVException("VexilV config value doesn't exist, or has an incompatible type");

public sealed class VexilVNotAvailableOnThisPlatformException() : VexilVException("VexilV native library not available on this platform");

public sealed class VexilVWrapperAlreadyCreatedException() : VexilVException("VexilV wrapper already created");
