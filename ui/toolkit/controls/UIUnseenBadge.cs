using System.Globalization;

/// <summary>Shows the number of things that the player has not seen yet, and hides when it is zero.</summary>
public sealed class UIUnseenBadge : Component
{
    /// <summary>Otherwise it only says that there are some.</summary>
    public bool isCounter = true;

    public required Label unseenEntryCount;

    public int BadgeCount
    {
        get;
        set
        {
            field = value;
            unseenEntryCount.Text = isCounter ? value.ToString(CultureInfo.InvariantCulture) : "!";
            if (HasObject)
                Object.IsActive = value > 0;
        }
    }
}
