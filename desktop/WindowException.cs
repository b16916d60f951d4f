namespace Desktop;

/// <summary>No window can open here. The message says what is missing, for a person to read.</summary>
public sealed class WindowException(string message, Exception? cause = null) : Exception(message, cause);
