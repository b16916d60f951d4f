using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Builds the root object of a role once its configuration has been read, and removes itself when the role is enabled.</summary>
public abstract class RoleLoader : Component
{
    /// <summary>Calls <paramref name="build"/> when the role's own settings and the shared ones are available.</summary>
    protected static void WhenConfigured<TConfig>(Action build)
        where TConfig : JsonConfigSingleton<TConfig, JObject>, new() =>
        Async.Instance.Parallel(
            [
                static done => JsonConfigSingleton<TConfig, JObject>.WhenAvailable(_ => done()),
                static done => SharedSystemConfig.WhenAvailable(_ => done()),
            ],
            build
        );

    /// <summary>Puts <paramref name="root"/> in the place of the loader's object, and destroys that.</summary>
    protected void HandOver(SceneObject root)
    {
        root.SetParent(Object.Parent, keepWorldPlacement: false);
        Object.DestroyNow();
    }
}
