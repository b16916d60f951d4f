namespace Tarvel;

/// <summary>The operating system of a client. The numbers are sent in the login.</summary>
public enum RuntimePlatform
{
    MacOS = 1,
    Windows = 2,
    IOS = 8,
    Android = 11,
    Linux = 13,
}
