using Newtonsoft.Json.Linq;

public sealed class SystemConfigTests : IDisposable
{
    private readonly World world = new();

    public SystemConfigTests() => world.Enter();

    public void Dispose() => world.Dispose();

    [Fact]
    public void TheShippedFilesHoldEveryKey()
    {
        Check<ServerSystemConfig>();
        Check<ClientSystemConfig>();
        Check<SharedSystemConfig>();
        Check<NetworkServiceConfig>();
        Check<ServerNetworkConfig>();
        Check<ClientNetworkConfig>();
        Check<SharedNetworkConfig>();

        static void Check<T>()
            where T : JsonConfigSingleton<T, JObject>, new()
        {
            var file = Shipped<T>();
            var fields = new T().ReadFrom(file).ToJson();
            file.Properties().Select(key => key.Name).ShouldBe(fields.Properties().Select(field => field.Name), ignoreOrder: true);
        }
    }

    [Fact]
    public void AMissingKeyIsZeroAndNotTheDefault()
    {
        var config = new ServerSystemConfig().ReadFrom(
            JObject.Parse(
                """{ "version": 1, "clientVersionRequirements": "*", "doryConnectionType": "3", "rabbitMqConfig": { "ClusterEndpoints": null } }"""
            )
        );
        config.advertisedVOZPort.ShouldBe(0);
        config.advertisedVOZAddress.ShouldBeNull();
        config.doryConnectionType.ShouldBe(DoryConnectionType.MOCK);
        config.rabbitMqConfig!.GetEndpointForServerLocation(null).ShouldBeNull();
    }

    [Theory]
    [InlineData("rabbitMqConfig", null)]
    [InlineData("doryConnectionType", "mock")]
    [InlineData("clientVersionRequirements", "any")]
    [InlineData("buildVersion", "1.0")]
    [InlineData("advertisedVOZPort", "many")]
    public void AnInvalidKeyIsNamed(string key, string? value)
    {
        var file = Shipped<ServerSystemConfig>();
        file[key] = value;
        Should.Throw<InvalidDataException>(() => new ServerSystemConfig().ReadFrom(file)).Message.ShouldStartWith(key);
    }

    [Theory]
    [InlineData("VOZ_CONTAINERISED=TRUE VOZ_PORT=9000", "advertisedVOZPort", "8888")]
    [InlineData("VOZ_CONTAINERISED=true VOZ_PORT=9000", "advertisedVOZPort", "9000")]
    [InlineData("VOZ_CONTAINERISED=true VOZ_PORT=abc", "advertisedVOZPort", "8888")]
    [InlineData("VOZ_CONTAINERISED=true DORY_PORT=5", "doryPort", "0")]
    [InlineData("VOZ_CONTAINERISED=true DORY_CONNECTION_TYPE=TCP_SOCKET DORY_PORT=5", "doryPort", "5")]
    [InlineData("VOZ_CONTAINERISED=true DORY_CONNECTION_TYPE=TCP_SOCKET", "doryAddress", null)]
    [InlineData("VOZ_CONTAINERISED=true KAFKA_TOPIC_OVERRIDE=all", "kafkaTopicLowPriorityBI", "all")]
    public void AContainerOverridesTheFile(string variables, string key, string? expected)
    {
        var values = variables.Split(' ').Select(pair => pair.Split('=')).ToDictionary(pair => pair[0], pair => pair[1]);
        ProcessEnvironment.Instance.Read = values.GetValueOrDefault;
        ((string?)new ServerSystemConfig().ReadFrom(Shipped<ServerSystemConfig>()).ToJson()[key]).ShouldBe(expected);
    }

    private static JObject Shipped<T>()
        where T : JsonConfigSingleton<T, JObject>, new() => Json.ParseObject(File.ReadAllText(new T().ConfigFilePath));
}
