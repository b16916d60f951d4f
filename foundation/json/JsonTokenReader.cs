using System.Numerics;
using Newtonsoft.Json;

namespace Tarvel;

/// <summary>
/// A JSON reader that rejects integers beyond 64 bits and never converts strings to dates. A deck named "2017-05-01T10:00:00" must
/// keep that name after the next login.
/// </summary>
internal sealed class JsonTokenReader : JsonTextReader
{
    public JsonTokenReader(string json)
        : base(new StringReader(json)) => DateParseHandling = DateParseHandling.None;

    public override bool Read()
    {
        var hasToken = base.Read();
        return Value is BigInteger ? throw new JsonReaderException($"Integer at {Path} is beyond 64 bits") : hasToken;
    }
}
