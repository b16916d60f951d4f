/// <summary>The keys that press a <see cref="DialogButton"/>.</summary>
[Flags]
public enum DialogKeys
{
    None = 0,
    Return = 1,
    Escape = 2,
}
