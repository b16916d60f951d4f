using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

public sealed class NamesConfigManager()
    : RemoteConfigManager<NamesConfigManager, NamesConfig>("namesConfig.json", "updateNamesConfig", maxSupportedConfigVersion: 1)
{
    protected override NamesConfig ConvertJson(int version, JObject configJson) => configJson.ToObject<NamesConfig>()!;

    protected override void OnConfigChanged(NamesConfig? oldConfig, NamesConfig? newConfig) { }
}
