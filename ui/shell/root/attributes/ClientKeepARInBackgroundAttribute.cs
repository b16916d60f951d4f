/// <summary>Marks a screen behind which the camera keeps running while the scanning screen is in the history.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ClientKeepARInBackgroundAttribute : Attribute;
