/// <summary>Marks screens that replace each other in the history under <see cref="NavigationMode.Replace"/>, as tabs do.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ClientUINavigationReplaceGroupAttribute(string groupIdentifier) : Attribute
{
    public string GroupIdentifier => groupIdentifier;
}
