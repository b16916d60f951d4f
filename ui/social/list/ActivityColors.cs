using static PublicPlayerActivity;

/// <summary>The colours and words for what other players are doing.</summary>
public static class ActivityColors
{
    public static readonly Color32 OnlineColor = Color32.Parse("#7CDC64");
    public static readonly Color32 OfflineColor = Color32.Parse("#B0AABC");
    public static readonly Color32 InGameColor = Color32.Parse("#FFB648");
    public static readonly Color32 RecentColor = Color32.Parse("#8CB4F0");
    public static readonly Color32 ChallengeColor = Color32.Parse("#F6CC62");
    public static readonly Color32 BlockedColor = Color32.Parse("#FF7868");
    public static readonly Color32 SelectedColor = Color32.Parse("#FFF0C8");
    public static readonly Color32 UnselectedColor = Color32.Parse("#CAA05A78");

    public static string ActivityToString(PublicPlayerActivity activity, out Color colour)
    {
        (var label, colour) = activity switch
        {
            JoiningMatch => ("Joining match", InGameColor),
            InPrivateMatch or InAiMatch => ("In a match", InGameColor),
            InCasualMatch => ("In a casual match", InGameColor),
            InRankedMatch => ("In a ranked match", InGameColor),
            WaitingForPrivateMatch => ("Waiting for a match", OnlineColor),
            QueueingForCasualMatch or QueueingForRankedMatch => ("Queuing for a match", OnlineColor),
            Frontend => ("Front End", OnlineColor),
            FrontendDeckBuilder => ("Building deck", OnlineColor),
            FrontendStore => ("In store", OnlineColor),
            _ => ("???", OfflineColor),
        };
        return label;
    }
}
