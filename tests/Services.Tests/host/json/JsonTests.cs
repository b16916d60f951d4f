using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

public class JsonTests
{
    [Theory]
    [InlineData(5L, "5")]
    [InlineData(1L << 53, "9007199254740992")]
    [InlineData((1L << 53) + 1, "\"9007199254740993\"")]
    [InlineData(long.MaxValue, "\"9223372036854775807\"")]
    [InlineData(long.MinValue, "-9223372036854775808")]
    [InlineData(ulong.MaxValue, "\"18446744073709551615\"")]
    public void OnlyIntegersThatADoubleWouldDamageAreQuoted(object value, string text)
    {
        var converter = new LongAndUlongConverter(alwaysQuote: false);
        new JValue(value).ToStringWithEmergencyLongQuoting(Formatting.None).ShouldBe(text);
        JsonConvert.SerializeObject(value, converter).ShouldBe(text);
        JsonConvert.DeserializeObject(text, value.GetType(), converter).ShouldBe(value);
        JsonConvert.DeserializeObject(text.Trim('"'), value.GetType(), converter).ShouldBe(value);
    }

    [Fact]
    public void ParsingIsStrictAndKeepsDatesAsText()
    {
        Json.ParseObject("""{ "at": "2026-01-01T00:00:00Z" } /* fine */""")["at"]!.Type.ShouldBe(JTokenType.String);
        Json.ParseProperty("\"a\": 1").Name.ShouldBe("a");
        Should.Throw<JsonException>(() => Json.ParseObject("{} /* */ {}")).Message.ShouldStartWith("Additional text found in JSON string");
        Should.Throw<JsonException>(() => Json.ParseObject("[]"));
    }

    [Fact]
    public void AMissingMemberIsNotANullOne()
    {
        var json = Json.ParseObject("""{ "digits": "12", "nothing": null, "list": [] }""");
        json.GetValueOrDefault("missing", 7).ShouldBe(7);
        json.GetValueOrDefault<int>("digits").ShouldBe(12);
        json.GetValueOrDefault("nothing", "default").ShouldBeNull();
        json.GetValueOrDefault<JObject>("nothing").ShouldBeNull();
        Should.Throw<InvalidCastException>(() => json.GetValueOrDefault<int>("nothing"));
        Should.Throw<InvalidCastException>(() => json.GetValueOrDefault<JObject>("list"));
    }

    [Fact]
    public void ATokenReachesTheClientAsTextThatStillConverts()
    {
        var writer = new NetworkWriter();
        new NetworkSerialisableJsonToken(true).Serialise(writer);
        var received = new NetworkSerialisableJsonToken();
        received.Deserialise(new NetworkReader(writer.ToArray(), writer.ToArray().Length));
        received.Token!.Type.ShouldBe(JTokenType.String);
        received.GetValue<bool>().ShouldBeTrue();
        JsonConvert.SerializeObject(JsonConvert.DeserializeObject<NetworkSerialisableJsonToken>("[1]")).ShouldBe("[1]");
    }

    [Fact]
    public void ALimitedDictionaryForgetsItsOldestEntry()
    {
        var cache = new LimitedDictionary<int, int>();
        for (var key = 0; key <= 1000; key++)
        {
            cache.Add(key, key);
            cache.Add(Math.Min(key, 1), -1);
        }
        cache.Count.ShouldBe(1000);
        cache.ShouldNotContainKey(0);
        cache[1].ShouldBe(1);

        cache.Remove(1);
        for (var key = 2000; key < 2003; key++)
            cache.Add(key, key);
        cache.Count.ShouldBe(1000);
    }
}
