public static class SystemUtil
{
    /// <summary>Whether this is a phone whose notch needs its own board layout. Always false.</summary>
    public static bool IsiPhoneX => false;
}
