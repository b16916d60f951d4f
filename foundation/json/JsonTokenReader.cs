using System.Numerics;
using Newtonsoft.Json;

namespace Tarvel;

/// <summary>Refuses integers beyond 64 bits instead of handing on a kind of number that no reader expects.</summary>
internal sealed class JsonTokenReader(string json) : JsonTextReader(new StringReader(json))
{
    public override bool Read()
    {
        var hasToken = base.Read();
        return Value is BigInteger ? throw new JsonReaderException($"Integer at {Path} is beyond 64 bits") : hasToken;
    }
}
