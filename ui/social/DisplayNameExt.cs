using Tarvel.Infrastructure;

/// <summary>How the screens write other players' names.</summary>
public static class DisplayNameExt
{
    extension(DisplayName? name)
    {
        /// <summary>Empty without a name. A stored name may hold line breaks, which would draw it over its neighbours.</summary>
        public string BaseNameOnOneLine => name?.BaseName?.ReplaceLineEndings(" ") ?? "";

        public string BaseNameOrUnknown => name is { IsInitialised: true } ? name.BaseNameOnOneLine : "Unknown";

        /// <summary>For rich text, such as the body of a dialog. A name may hold "&lt;" and "&gt;".</summary>
        public string EscapedBaseName => RichText.Escape(name.BaseNameOrUnknown);
    }
}
