using System.Numerics;
using Newtonsoft.Json;

namespace Tarvel;

/// <summary>
/// Refuses integers beyond 64 bits instead of handing on a kind of number that no reader expects. Texts stay texts: a
/// player may call a deck "2017-05-01T10:00:00", and must still find it after the next login.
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
