using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

public class SimpleJsonTests : WorldTest
{
    private enum League
    {
        Copper,
        Silver = 2,
    }

    [JsonConverter(typeof(Converter))]
    private readonly record struct Tag(long Number)
    {
        private sealed class Converter : JsonConverter<Tag>
        {
            public override void WriteJson(JsonWriter writer, Tag value, JsonSerializer serializer) =>
                new JObject { ["tag"] = value.Number }.WriteTo(writer);

            public override Tag ReadJson(JsonReader reader, Type type, Tag existing, bool hasExisting, JsonSerializer serializer) =>
                new((long)JObject.Load(reader)["tag"]!);
        }
    }

    /// <summary>A record with every kind of value that a saved state can hold.</summary>
    private sealed class PlayerState : JsonSerialisable
    {
        public string? Name;
        public float Rating;
        public double Luck;
        public DateTime Joined;
        public League League;
        public Tag Tag;
        public List<float> History = [];
        public Dictionary<League, PlayerState> Friends = [];
        public Dictionary<int, string> Decks = [];

        public void WriteJson(SimpleJsonWriter writer)
        {
            writer.AddProperty("name", Name);
            writer.AddProperty("rating", Rating);
            writer.AddProperty("luck", Luck);
            writer.AddProperty("joined", Joined);
            writer.AddProperty("league", League);
            writer.AddProperty("tag", Tag);
            writer.AddProperty("history", History);
            writer.AddPropertyDictionary("friends", Friends);
            writer.AddPropertyDictionary("decks", Decks, usePropertyNameAsKey: true);
        }

        public void ReadJson(SimpleJsonReader reader)
        {
            Name = reader.GetProperty<string?>("name");
            Rating = reader.GetProperty<float>("rating");
            Luck = reader.GetProperty<double>("luck");
            Joined = reader.GetProperty<DateTime>("joined");
            League = reader.GetProperty<League>("league");
            Tag = reader.GetProperty<Tag>("tag");
            reader.GetPropertyAsCollection("history", History);
            reader.GetPropertyAsDictionary("friends", Friends);
            reader.GetPropertyAsDictionary("decks", Decks, usePropertyNameAsKey: true);
        }
    }

    [Fact]
    public void ASavedStateReadsBackToTheSameText()
    {
        var friend = new PlayerState
        {
            Name = "Zoë \"the\" 龍\n\u0001",
            Rating = 16777217.3f,
            Luck = 0.1 + 0.2,
            Joined = new(2017, 5, 1, 10, 0, 0, 500, DateTimeKind.Utc),
        };
        var player = new PlayerState
        {
            Rating = 1e7f,
            Luck = 1e-5,
            Joined = new(2017, 5, 1),
            League = League.Silver,
            Tag = new(0xFFFF_FFFF_FFFF),
            History = [2, 0.1f, -0f, float.NaN],
            Friends = { [League.Silver] = friend },
            Decks = { [7] = "Ember" },
        };

        var saved = Save(player);
        saved.ShouldStartWith(
            """{"name":null,"rating":1E+07,"luck":1E-05,"joined":"2017-05-01T00:00:00","league":2,"tag":{"tag":281474976710655},"history":[2.0,0.1,-0.0,"NaN"],"friends":[{"k":2,"v":{"name":"Zoë \"the\" 龍\n\u0001","rating":16777218.0,"luck":0.30000000000000004,"joined":"2017-05-01T10:00:00.5Z","""
        );
        var loaded = new PlayerState();
        loaded.ReadJson(new SimpleJsonReader(saved));
        Save(loaded).ShouldBe(saved);
    }

    private static string Save(PlayerState state)
    {
        var writer = new SimpleJsonWriter();
        writer.AddObject(state.WriteJson);
        return writer.ToJson();
    }

    [Fact]
    public void TheWriterAddsNoEnclosingBraces()
    {
        var writer = new SimpleJsonWriter();
        writer.ToJson().ShouldBe("");
        writer.AddProperty("version", 3);
        writer.AddProperty("data", ulong.MaxValue);
        writer
            .ToJson()
            .ShouldBe(
                """
                "version":3,"data":18446744073709551615
                """
            );
    }

    [Fact]
    public void AnUnwritableValueIsReportedAndSkipped()
    {
        var writer = new SimpleJsonWriter();
        writer.AddObject(it =>
        {
            it.AddProperty("entries", new Dictionary<int, int> { [1] = 5 });
            it.AddProperty("last", new object());
        });
        writer.ToJson().ShouldBe("""{"entries":[],"last":null}""");
        Lines.Count.ShouldBe(2);
        Lines[1].ShouldBe("Error: Unsupported type in SimpleJsonWriter: System.Object");
    }

    [Theory]
    [InlineData("2147483648", 2147483648L)]
    [InlineData("2147483648", null, typeof(int))]
    [InlineData("2.5", 2)]
    [InlineData("3.5", 4)]
    [InlineData("\"281474976710655\"", 281474976710655L)]
    [InlineData("\"0.5\"", 0.5f)]
    [InlineData("null", null, typeof(int))]
    [InlineData("-1", null, typeof(ulong))]
    [InlineData("1", true)]
    [InlineData("\" True \"", true)]
    [InlineData("{}", null, typeof(bool))]
    [InlineData("5", null, typeof(string))]
    [InlineData("\"2017-05-01T10:00:00.50Z\"", "2017-05-01T10:00:00.50Z")]
    [InlineData("\"2017-05-01\"", null, typeof(DateTime))]
    public void ValuesAreConvertedOrRefused(string json, object? expected, Type? refused = null)
    {
        var reader = new SimpleJsonReader($$"""{"it":{{json}}}""");
        var get = typeof(SimpleJsonReader)
            .GetMethod(nameof(SimpleJsonReader.GetProperty))!
            .MakeGenericMethod(refused ?? expected!.GetType());
        if (refused is null)
            get.Invoke(reader, ["it"]).ShouldBe(expected);
        else
            Should.Throw<Exception>(() => get.Invoke(reader, ["it"]));
    }

    [Theory]
    [InlineData("2")]
    [InlineData("\"2\"")]
    [InlineData("\"Silver\"")]
    public void EnumValuesAreReadByNumberOrName(string json) =>
        new SimpleJsonReader($$"""{"it":{{json}}}""").GetProperty<League>("it").ShouldBe(League.Silver);

    [Theory]
    [InlineData("""{"a":1,"a":2}""")]
    [InlineData("""{"a":[{"b":9223372036854775808}]}""")]
    [InlineData("""{"a":1""")]
    [InlineData("""{"a":{"b":1""")]
    [InlineData("""{"a":""")]
    public void ADamagedObjectIsRefused(string json)
    {
        Should.Throw<JsonException>(() => new SimpleJsonReader(json));
        Should.Throw<JsonException>(() => SimpleJsonLoader.ParseJObject(json));
    }

    [Theory]
    [InlineData("[1")]
    [InlineData("""[{"a":1}""")]
    public void ATruncatedArrayIsRefused(string json) => Should.Throw<JsonException>(() => new SimpleJsonReader(json));

    [Theory]
    [InlineData("")]
    [InlineData("\n")]
    [InlineData("\r")]
    [InlineData("\r\n")]
    [InlineData(" /* ]\n} */\n\r // [\r\n")]
    public void NestedValuesAreFoundInALongTextOfAnyLayout(string gap)
    {
        // Enough elements that the token reader refills its buffer at many different places.
        var numbers = Enumerable.Range(0, 3000).ToList();
        var elements = numbers.Select(number => $$"""{"text":"]}\"\n{{gap}}",{{gap}}"list":[{{number}}]{{gap}}}""");
        var reader = new SimpleJsonReader($$"""{{{gap}}"all":[{{string.Join(',', elements)}}]{{gap}}}""");

        var read = new List<int>();
        reader.ProcessPropertyAsCollection("all", element => element.GetPropertyAsCollection("list", read));
        read.ShouldBe(numbers);
    }

    [Fact]
    public void ADictionaryEntryDoesNotInheritTheValueOfTheOneBefore()
    {
        var reader = new SimpleJsonReader("""{"it":[{"k":1,"v":2},{"k":3}]}""");
        Should.Throw<KeyNotFoundException>(() => reader.GetPropertyAsDictionary("it", new Dictionary<int, int>()));
    }

    [Fact]
    public void AMissingMemberIsNotANullOne()
    {
        var reader = new SimpleJsonReader("""{"there":null}""");
        (reader.HasProperty("there"), reader.HasProperty("absent")).ShouldBe((true, false));
        reader.GetPropertyOrDefault("absent", 7).ShouldBe(7);
        reader.GetProperty<string?>("there").ShouldBeNull();
        Should.Throw<InvalidCastException>(() => reader.GetPropertyOrDefault("there", 7));
        Should.Throw<KeyNotFoundException>(() => reader.GetProperty<string>("absent"));
    }

    [Fact]
    public void ArrayElementsGetTheirOwnReaders()
    {
        var events = new List<int>();
        var reader = new SimpleJsonReader("""{"lists":[[1,2],[3]],"table":{"4":{"is":5}}}""");
        reader.ProcessPropertyAsCollection("lists", list => list.GetAsCollection(events));
        reader.ProcessPropertyAsDictionary("table", (name, value) => events.AddRange(int.Parse(name), value.GetProperty<int>("is")));
        events.ShouldBe([1, 2, 3, 4, 5]);
    }

    [Theory]
    [InlineData("""{"at":"2017-05-01T10:00:00Z"} """, true)]
    [InlineData("""{"at":"2017-05-01T10:00:00Z"} /* made by hand */ more""", true)]
    [InlineData("""{"at":1} {"at":2}""", false)]
    [InlineData("[1]", false)]
    [InlineData("", false)]
    [InlineData("7", false)]
    public void ADocumentMustBeExactlyOneObject(string json, bool isFine)
    {
        if (isFine)
            SimpleJsonLoader.ParseJObject(json)["at"]!.Type.ShouldBe(JTokenType.String);
        else
            Should.Throw<JsonException>(() => SimpleJsonLoader.ParseJObject(json));
    }

    [Fact]
    public void ATypeDeclaresItsConverter()
    {
        SimpleJson.GetConverter<Tag>().ShouldBeSameAs(SimpleJson.GetConverter<Tag>());
        SimpleJson.TryGetConverter<int>(out _).ShouldBeFalse();
        Should.Throw<KeyNotFoundException>(() => SimpleJson.GetConverter<int>());
    }
}
