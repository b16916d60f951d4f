using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>
/// Finds the converters of types that have a custom JSON form. A type declares its converter with
/// <see cref="JsonConverterAttribute"/>; subtypes do not inherit it.
/// </summary>
public static class SimpleJson
{
    private static readonly ConcurrentDictionary<Type, JsonConverter?> converters = new();

    public static bool TryGetConverter(Type t, [NotNullWhen(true)] out JsonConverter? converter)
    {
        converter = converters.GetOrAdd(
            t,
            static type =>
                type.GetCustomAttribute<JsonConverterAttribute>(inherit: false) is { } declared
                    ? (JsonConverter)Activator.CreateInstance(declared.ConverterType)!
                    : null
        );
        return converter is not null;
    }

    public static bool TryGetConverter<T>([NotNullWhen(true)] out JsonConverter? converter) => TryGetConverter(typeof(T), out converter);

    public static JsonConverter GetConverter<T>() =>
        TryGetConverter<T>(out var converter)
            ? converter
            : throw new KeyNotFoundException($"{typeof(T).FullName} declares no JSON converter");
}
