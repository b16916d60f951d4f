namespace Tarvel.Infrastructure;

/// <summary>How long the analytics pipeline keeps an event.</summary>
public enum BIMessageStorageType
{
    Permanent,
    Slow,
    ThirtyDays,
}

public static class BIMessageStorageTypeExt
{
    public static string? ToJsonString(this BIMessageStorageType storageType) =>
        storageType switch
        {
            BIMessageStorageType.Permanent => "Permanent",
            BIMessageStorageType.Slow => "Slow",
            BIMessageStorageType.ThirtyDays => "30day",
            _ => null,
        };
}
