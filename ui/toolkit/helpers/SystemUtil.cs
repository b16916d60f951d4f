public static class SystemUtil
{
    /// <summary>Whether this is a phone whose notch needs a board of its own. None of today's is.</summary>
    public static bool IsiPhoneX => false;
}
