namespace Tarvel;

/// <summary>A step of the vision pipeline that owns a module of the engine.</summary>
public abstract class ModuleBehaviour : BaseBehaviour
{
    public abstract ModuleType ModuleType { get; }

    /// <summary>Applied after the typed settings, so an entry of the same name overrides them.</summary>
    public VexilVModuleConfiguration nativeConfiguration
    {
        get;
        set => ChangeSetting(ref field, value);
    } = new();

    /// <summary>Writes the settings into the module, which must be enabled.</summary>
    public virtual void SetConfig() => nativeConfiguration.Apply(this);

    /// <summary>For the setter of a setting: a running module gets the new value at once.</summary>
    protected void ChangeSetting<T>(ref T setting, T value)
    {
        setting = value;
        if (IsStarted)
            SetConfig();
    }
}
