/// <summary>Saves the player's volume levels, in decibels, and applies them to the mixer at the next start.</summary>
public sealed class VolumeManager : Component
{
    private const float Unheard = 0.01f;

    public string[] _volumeTags = [AudioManager.SFXVolume, AudioManager.MusicVolume];
    public string _volumeTagPrefsPrefix = "volume_";
    private bool _hasUnsavedChanged;

    private Mixer _mixer => World.Get<Mixer>();

    private Preferences Preferences => World.Application.Preferences;

    public string GetPrefsKey(string volumeTag) => _volumeTagPrefsPrefix + volumeTag;

    public void SetVolume(string volumeTag, float levelInDb)
    {
        if (TryGetVolume(volumeTag, out var current) && Math.Abs(current - levelInDb) <= Unheard)
            return;
        _mixer.SetVolume(volumeTag, levelInDb);
        Preferences.Set(GetPrefsKey(volumeTag), levelInDb);
        _hasUnsavedChanged = true;
    }

    public bool TryGetVolume(string volumeTag, out float levelInDb) => _mixer.TryGetVolume(volumeTag, out levelInDb);

    /// <summary>Writes the preferences to disk when a level has changed since the last time.</summary>
    public void Save()
    {
        if (!_hasUnsavedChanged)
            return;
        Preferences.Save();
        _hasUnsavedChanged = false;
    }

    protected override void OnStarted()
    {
        foreach (var tag in _volumeTags)
            if (Preferences.Has(GetPrefsKey(tag)))
                _mixer.SetVolume(tag, Preferences.GetFloat(GetPrefsKey(tag)));
    }
}
