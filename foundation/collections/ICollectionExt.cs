using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

public static class ICollectionExt
{
    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this IReadOnlyCollection<T>? collection) => collection is null or { Count: 0 };
}
