using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Hides keys, tokens and passwords in JSON that is about to be logged.</summary>
public static class SecretMask
{
    public const string Hidden = "***";

    private static readonly string[] SecretWords = ["key", "token", "password", "secret", "signature", "authCode", "claimCode", "vexilTag"];

    /// <summary>Returns the compact text of <paramref name="json"/>, with the value of every secret member replaced.</summary>
    public static string Apply(JToken json)
    {
        var copy = json.DeepClone();
        Hide(copy);
        return copy.ToString(Formatting.None);
    }

    private static void Hide(JToken token)
    {
        if (token is JProperty property && IsSecret(property))
        {
            property.Value = Hidden;
            return;
        }
        foreach (var child in token.Children())
            Hide(child);
    }

    private static bool IsSecret(JProperty property)
    {
        // Some methods return a bare key as their result. Profile blocks, which hold push tokens, are sent as strings.
        if (property is { Name: "result" or "data", Value.Type: JTokenType.String })
            return true;

        // The monitor's environment name is its key.
        return property.Name == "environment" || SecretWords.Any(word => property.Name.Contains(word, StringComparison.OrdinalIgnoreCase));
    }
}
