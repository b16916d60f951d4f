namespace Tarvel.Infrastructure;

[Flags]
public enum NotificationAndroidDisplayDefaults
{
    None = 0,
    Sound = 1,
    Vibrate = 2,
    Lights = 4,
}

/// <summary>How an Android device shows a <see cref="Notification"/>: text values under the keys that its plug-in reads.</summary>
public sealed class NotificationDisplayAndroid
{
    public const string ExtraContentTitle = Notification.ExtrasPrefix + "CONTENT_TITLE";
    public const string ExtraContentText = Notification.ExtrasPrefix + "CONTENT_TEXT";
    public const string ExtraSmallIconPackage = Notification.ExtrasPrefix + "EXTRA_SMALL_ICON_PACKAGE";
    public const string ExtraSmallIconName = Notification.ExtrasPrefix + "EXTRA_SMALL_ICON_NAME";
    public const string ExtraDefaults = Notification.ExtrasPrefix + "EXTRA_DEFAULTS";
    public const string ExtraSubText = Notification.ExtrasPrefix + "SUB_TEXT";
    public const string ExtraGroup = Notification.ExtrasPrefix + "GROUP";
    public const string ExtraGroupSummary = Notification.ExtrasPrefix + "GROUP_SUMMARY";
    public const string ExtraNumber = Notification.ExtrasPrefix + "NUMBER";
    public const string ExtraColour = Notification.ExtrasPrefix + "COLOUR";
    public const string ExtraLedColour = Notification.ExtrasPrefix + "LED_COLOUR";
    public const string ExtraLedOnMs = Notification.ExtrasPrefix + "LED_ON_MS";
    public const string ExtraLedOffMs = Notification.ExtrasPrefix + "LED_OFF_MS";
    public const string ExtraSoundPackage = Notification.ExtrasPrefix + "EXTRA_SOUND_PACKAGE";
    public const string ExtraSoundName = Notification.ExtrasPrefix + "EXTRA_SOUND_NAME";
    public const string ExtraVibrate = Notification.ExtrasPrefix + "EXTRA_VIBRATE";
    public const string ExtraAutoCancel = Notification.ExtrasPrefix + "EXTRA_AUTO_CANCEL";

    /// <summary>The package in which the plug-in looks for icons and sounds.</summary>
    private const string ResourcePackage = "com.tarvel.duskmire";

    private readonly OrderedDictionary<string, string> displayInfo = [];

    public NotificationDisplayAndroid(string title, string message, string iconName, NotificationAndroidDisplayDefaults defaults)
    {
        PutString(ExtraContentTitle, title);
        PutString(ExtraContentText, message);
        PutString(ExtraSmallIconPackage, ResourcePackage);
        PutString(ExtraSmallIconName, iconName);
        PutInt(ExtraDefaults, (int)defaults);
    }

    public IReadOnlyDictionary<string, string> DisplayInfo => displayInfo;

    public string SubText
    {
        set => PutString(ExtraSubText, value);
    }

    public string Group
    {
        set => PutString(ExtraGroup, value);
    }

    public bool GroupSummary
    {
        set => PutBool(ExtraGroupSummary, value);
    }

    public int Number
    {
        set => PutInt(ExtraNumber, value);
    }

    public Color32 Colour
    {
        set => PutColor(ExtraColour, value);
    }

    public string SoundName
    {
        set
        {
            PutString(ExtraSoundPackage, ResourcePackage);
            PutString(ExtraSoundName, value);
        }
    }

    /// <summary>The vibration pattern in milliseconds.</summary>
    public long[] Vibrate
    {
        set => PutLongArray(ExtraVibrate, value);
    }

    public bool AutoCancel
    {
        set => PutBool(ExtraAutoCancel, value);
    }

    public void SetLed(Color32 colour, int onMs, int offMs)
    {
        PutColor(ExtraLedColour, colour);
        PutInt(ExtraLedOnMs, onMs);
        PutInt(ExtraLedOffMs, offMs);
    }

    public void PutString(string key, string value) => displayInfo[key] = value;

    public void PutInt(string key, int value) => PutString(key, value.ToString());

    public void PutBool(string key, bool value) => PutString(key, value.ToString());

    /// <summary>Writes the colour as a signed 32-bit ARGB number.</summary>
    public void PutColor(string key, Color32 value) => PutInt(key, value.A << 24 | value.R << 16 | value.G << 8 | value.B);

    public void PutLongArray(string key, long[] values) => PutString(key, string.Join(',', values));
}
