using static Engine.UI.Rects;

/// <summary>The ranked screen's bar through the games that place a player on the ladder.</summary>
public abstract class PlacementView(int gameCount, string goal) : Component
{
    private readonly Slider progressBarTop = new();
    private readonly Label gamesPlayed = new();

    /// <summary>Returns the sentence that asks for the placement games.</summary>
    public static string DescribeGoal(RankedState state) =>
        state == RankedState.LockedInitialPlacement
            ? $"Complete {RankedLeagues.GAMES_FOR_INITIAL_PLACEMENT} games to earn your initial rank!"
            : $"Complete {RankedLeagues.GAMES_FOR_NEW_SEASON_PLACEMENT} games to earn your new season rank!";

    public SceneObject Build()
    {
        var prize = new LeagueShield();
        var view = new SceneObject("Placement")
        {
            Rect = Fill(),
            Components = [this],
            Children =
            [
                Kit.Name(new Label(goal), FromTopLeft(36, 28, 660, 40), 28),
                Kit.ProgressBar(FromTopLeft(40, 149, 524, 26), progressBarTop),
                Kit.Text(gamesPlayed, FromTopLeft(44, 186, 400, 32), 22, Palette.Quiet, TextAlignment.MiddleLeft),
                prize.Build(620, 156, width: 124),
            ],
        };
        prize.Show(league: null, "?");
        return view;
    }

    public void Refresh(RankedMatchmakingData data)
    {
        progressBarTop.Value = (float)data.GamesCompletedSinceLock / gameCount;
        gamesPlayed.Text = $"{data.GamesCompletedSinceLock} of {gameCount} played";
    }
}
