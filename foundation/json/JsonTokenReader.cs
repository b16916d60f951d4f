using System.Buffers;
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
        : base(new StringReader(json))
    {
        DateParseHandling = DateParseHandling.None;
        ArrayPool = new SharedBuffers();
    }

    public override bool Read()
    {
        var hasToken = base.Read();
        return Value is BigInteger ? throw new JsonReaderException($"Integer at {Path} is beyond 64 bits") : hasToken;
    }

    /// <summary>Each nested value of a profile gets a reader of its own, which would allocate a buffer of 2 KB.</summary>
    private sealed class SharedBuffers : IArrayPool<char>
    {
        public char[] Rent(int minimumLength) => ArrayPool<char>.Shared.Rent(minimumLength);

        public void Return(char[]? array)
        {
            if (array is not null)
                ArrayPool<char>.Shared.Return(array);
        }
    }
}
