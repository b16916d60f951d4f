using Tarvel.Infrastructure;

/// <summary>How the screens write other players' names.</summary>
public static class DisplayNameExt
{
    extension(DisplayName? name)
    {
        public string BaseNameOrUnknown => name is { IsInitialised: true } ? name.BaseName : "Unknown";

        /// <summary>For rich text, such as the body of a dialog. A name may hold "&lt;" and "&gt;".</summary>
        public string EscapedBaseName => RichText.Escape(name.BaseNameOrUnknown);
    }
}
