using System.Globalization;

/// <summary>Shows the number of things that the player has not seen yet, and hides when it is zero.</summary>
public sealed class UIUnseenBadge : Component
{
    /// <summary>Whether the number is shown. If false, the badge only shows that there is something new.</summary>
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
