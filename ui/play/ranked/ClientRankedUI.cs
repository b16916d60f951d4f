using System.Numerics;
using static Engine.UI.Rects;
using static RankedLeagues;
using static RankedState;

/// <summary>Shows the player's place on the ladder, a running series, and the way to the next promotion.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[UIToastSafe]
public sealed partial class ClientRankedUI : ClientOnlineScreen, IRegisteredUI
{
    private readonly LeagueShield leagueIcon = new();
    private readonly Label leagueAndBracketText = new();
    private readonly Label divisionText = new();
    private readonly Label seasonEndsTimeText = new();
    private readonly Label progressText = new() { Balances = true };
    private readonly SeriesMarkers progressImages = new();
    private readonly ClientRankedRankedUI rankedUi = new();
    private readonly ClientRankedUnrankedUI unrankedUi = new();
    private readonly ClientRankedNewSeasonUI newSeasonUi = new();
    private SceneObject seasonEndsUi = null!;
    private SceneObject progressUi = null!;
    private SceneObject lowerPanel = null!;

    public ClientRankedUI() => PageTitle = "Ranked";

    public SceneObject Build()
    {
        seasonEndsUi = Kit.Plate(
            "pill",
            Around(270, 654, 330, 44),
            Kit.Icon("time", At(0, 0.5f, 28, 28, x: 16)),
            Kit.Text(seasonEndsTimeText, Fill(46, 0, 16, 0), 20, Color32.Parse("#FFE2A0"))
        );
        progressUi = Kit.OrnatePanel(
            FromTopLeft(520, 160, 740, 236),
            crest: null,
            scale: 0.8f,
            Kit.Text(progressText, Around(370, 68, 600, 84), 30),
            progressImages.Build(Around(370, 162, 0, 0), markerSize: 78)
        );
        progressText.Font = World.Current.Get<Lettering>().Names;
        lowerPanel = Kit.Plate(
            "panel",
            FromTopLeft(520, 416, 740, 262),
            Kit.Rule(Around(370, 80, 700, 1)),
            rankedUi.Build(),
            unrankedUi.Build(),
            newSeasonUi.Build()
        );
        return ScreenFrame.Create(
            "Ranked",
            Shades.Spot(Around(270, 380, 640, 640), alpha: 0.6f),
            Shades.Rays(Around(270, 330, 760, 760), Color32.Parse("#FFC060B0")),
            Kit.Icon("laurel", Around(270, 326, 480, 417)),
            leagueIcon.Build(270, 312, width: 240),
            Shades.Spot(Around(270, 590, 520, 200), alpha: 0.7f),
            Kit.Gilt(leagueAndBracketText, Around(270, 543, 460, 80), 66),
            Kit.Name(divisionText, Around(270, 592, 400, 38), 30, TextAlignment.MiddleCenter),
            seasonEndsUi,
            progressUi,
            lowerPanel
        );
    }

    public void OnRankedMatchmakingDataUpdated(RankedMatchmakingData rankedData)
    {
        ShowSeries(rankedData);
        ShowLeague(rankedData);
        ShowSeasonEnd();

        unrankedUi.Object.IsActive = rankedData.State == LockedInitialPlacement;
        newSeasonUi.Object.IsActive = rankedData.State == LockedNewSeasonPlacement;
        rankedUi.Object.IsActive = rankedData.State is not (LockedInitialPlacement or LockedNewSeasonPlacement);
        unrankedUi.Refresh(rankedData);
        newSeasonUi.Refresh(rankedData);
        rankedUi.Refresh(rankedData);
    }

    protected override void OnShown()
    {
        var profile = LocalPlayer.Get<MatchmakingProfileClient>()!;
        this.WhileActive.Subscribe(
            () => profile.OnRankedMatchmakingDataUpdated += OnRankedMatchmakingDataUpdated,
            () => profile.OnRankedMatchmakingDataUpdated -= OnRankedMatchmakingDataUpdated
        );
        OnRankedMatchmakingDataUpdated(profile.RankedMatchmakingData ?? new RankedMatchmakingData());
        if (!profile.SeenRankedWelcomePopup)
            DisplayRankedWelcomePopup(RankedSeasons.Instance.GetCurrentSeason(LocalPlayer.ServerUtcNow), profile);
    }

    /// <summary>The data of a new season can arrive a moment before the date at which the old one ends.</summary>
    protected override void OnUpdate() => ShowSeasonEnd();

    /// <summary>Returns the length of the running series and its goal. The length is 0 if none runs.</summary>
    private static (int Games, string Goal) DescribeSeries(RankedState state, RankedPosition position) =>
        state switch
        {
            LockedBracketPromotion => (
                GAMES_FOR_BRACKET_PROMOTION,
                $"Win at least 2 of the next 3 games to be promoted to bracket {ToDisplayRomanNumerals(position.Bracket)}!"
            ),
            LockedLeaguePromotion => (
                GAMES_FOR_LEAGUE_PROMOTION,
                $"Win at least 3 of the next 5 games to be promoted to the {position.League} league!"
            ),
            LockedDivisionDemotion => (
                GAMES_FOR_DIVISION_DEMOTION,
                $"Win 1 of the next 2 games to avoid demotion to division {ToDisplayDigits(position.Division - 1)}"
            ),
            LockedBracketDemotion => (
                GAMES_FOR_BRACKET_DEMOTION,
                $"Win 1 of the next 3 games to avoid demotion to bracket {ToDisplayRomanNumerals(position.Bracket - 1)}"
            ),
            LockedNewSeasonPlacement => (GAMES_FOR_NEW_SEASON_PLACEMENT, "New season placement:"),
            Unlocked or LockedInitialPlacement => (0, ""),
            _ => throw new InvalidOperationException($"State: {state}"),
        };

    private void ShowSeasonEnd()
    {
        var season = RankedSeasons.Instance.GetCurrentSeason(LocalPlayer.ServerUtcNow);
        seasonEndsUi.IsActive = IsEndingSoon(season);
        if (seasonEndsUi.IsActive)
            seasonEndsTimeText.Text = $"Season ends in: {GetSeasonEndsInTime(season)}";
    }

    private void ShowSeries(RankedMatchmakingData data)
    {
        var (games, goal) = DescribeSeries(data.State, RankedPosition.Of(data));
        progressUi.IsActive = games > 0;
        progressText.Text = goal;
        progressImages.Show(games, data.GamesCompletedSinceLock, data.WinHistory);
        lowerPanel.Rect.AnchoredPosition = new Vector2(520, games > 0 ? -416 : -280);
    }

    private void ShowLeague(RankedMatchmakingData data)
    {
        if (data.State is LockedInitialPlacement or LockedNewSeasonPlacement)
        {
            var isNewPlayer = data.State == LockedInitialPlacement;
            leagueIcon.Show(league: null, isNewPlayer ? "X" : "?");
            leagueAndBracketText.Text = isNewPlayer ? "UNRANKED" : "NEW SEASON";
            divisionText.Text = "";
            return;
        }

        var position = RankedPosition.Held(data);
        leagueIcon.Show(position.League, GetLeagueImageBracketText(position.League, position.Bracket));
        (leagueAndBracketText.Text, divisionText.Text) = DescribeRank(position, data.RankedPoints);
    }
}
