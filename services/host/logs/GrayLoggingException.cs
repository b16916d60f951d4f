namespace GrayLog;

public sealed class GrayLoggingException(string message, Exception? innerException = null) : Exception(message, innerException);
