using static ClientRankedUI;
using static Engine.UI.Rects;
using static RankedLeagues;

/// <summary>The ranked screen's bar through the three divisions of a bracket, with the next promotion at its end.</summary>
public sealed class ClientRankedRankedUI : Component
{
    private readonly Label titleText = new();
    private readonly Slider progressBarTop = new();
    private readonly LeagueShield promotionImage = new();
    private readonly SceneObject[] divisionTicks = new SceneObject[NORMAL_DIVISIONS_PER_BRACKET];
    private SceneObject progressBar = null!;
    private SceneObject trophy = null!;

    public SceneObject Build()
    {
        progressBar = new SceneObject("Bar") { Rect = Fill(), Children = [Kit.ProgressBar(FromTopLeft(64, 149, 500, 26), progressBarTop)] };
        for (var division = 0; division < divisionTicks.Length; division++)
        {
            var x = 64 + division * 164;
            var stop = progressBar.Add(Kit.Icon("button-round", Around(x, 162, 54, 54)));
            stop.Add(Kit.Title(ToDisplayDigits(division), Fill(0, 0, 0, 4), 30));
            divisionTicks[division] = progressBar.Add(Kit.Icon("accept", Around(x, 212, 40, 40)));
            divisionTicks[division].Get<Image>()!.Color = Color32.Parse("#9CF070");
        }
        progressBar.Add(promotionImage.Build(620, 156, width: 124));
        trophy = Kit.Icon("chest-grand-open", Around(370, 168, 160, 160));
        return new("Promotion")
        {
            Rect = Fill(),
            Components = [this],
            Children = [Kit.Name(titleText, FromTopLeft(36, 28, 660, 40), 28), progressBar, trophy],
        };
    }

    public void Refresh(RankedMatchmakingData data)
    {
        var (league, bracket, _) = RankedPosition.Held(data);
        trophy.IsActive = league == RankedLeague.Master;
        progressBar.IsActive = !trophy.IsActive;
        if (league == RankedLeague.Master)
        {
            titleText.Text = "All rewards unlocked!";
            return;
        }

        if (bracket == RankedPosition.TopBracket)
        {
            titleText.Text = $"Progress towards promotion to {league + 1} league:";
            promotionImage.Show(league + 1, "?");
        }
        else
        {
            titleText.Text = $"Progress towards promotion to bracket {ToDisplayRomanNumerals(bracket + 1)}:";
            promotionImage.Show(league, ToDisplayRomanNumerals(bracket + 1));
        }
        foreach (var (division, tick) in divisionTicks.Index())
            tick.IsActive = division == 0 || data.BestRankedPointsThisSeason >= GetDivisionStartRankedPoints(league, bracket, division);
        progressBarTop.Value = (float)(data.RankedPoints - GetBracketStartRankedPoints(league, bracket)) / POINTS_PER_BRACKET;
    }
}
