using System.Numerics;
using static ClientRankedUI;
using static RankedLeagues;
using static RankedState;

/// <content>What to show and to animate for each state that the player was in before the match.</content>
public sealed partial class ClientRankedProgressUI
{
    private const float ProgressBarSeconds = 1.2f;
    private const string PromotionSeries = "PROMOTION SERIES";
    private const string DemotionDanger = "DEMOTION DANGER";

    /// <summary>Shows the series as it stood before the match.</summary>
    public void SetupMatchCounters(int gameCount, int gamesCompletedSinceLock)
    {
        matchCounters.Object.IsActive = true;
        matchCounters.Show(gameCount, gamesCompletedSinceLock, matchEndDigest.rankedDataBeforeMatch!.WinHistory);
    }

    private static string DescribeDemotion(RankedState state, RankedPosition position) =>
        state == LockedDivisionDemotion
            ? $"Win at least 1 of the next 2 games to avoid demotion to division {ToDisplayDigits(position.Division - 1)}"
            : $"Win at least 1 of the next 3 games to avoid demotion to {position.League} {ToDisplayRomanNumerals(position.Bracket - 1)}";

    /// <summary>From 0 to 1, also for points outside the division. A master's points go on beyond the last one.</summary>
    private static float ShareOfDivision(RankedPosition position, RankedMatchmakingData data)
    {
        var start = GetDivisionStartRankedPoints(position.League, position.Bracket, position.Division);
        return Math.Clamp((float)(data.RankedPoints - start) / POINTS_PER_DIVISION, 0, 1);
    }

    private static void SetBar(SceneObject bar, float from, float to)
    {
        bar.IsActive = true;
        bar.Rect.AnchorMin = new Vector2(from, 0);
        bar.Rect.AnchorMax = new Vector2(to, 1);
    }

    private void QueueAnimations(RankedMatchmakingData before, RankedMatchmakingData after)
    {
        switch (before.State)
        {
            case Unlocked:
                QueuePoints(before, after);
                break;
            case LockedInitialPlacement or LockedNewSeasonPlacement:
                QueuePlacement(before, after);
                break;
            case LockedBracketPromotion or LockedLeaguePromotion:
                QueuePromotion(before, after);
                break;
            case LockedDivisionDemotion or LockedBracketDemotion:
                QueueDemotion(before, after);
                break;
            default:
                throw new InvalidOperationException($"State: {before.State}");
        }
    }

    private void QueuePoints(RankedMatchmakingData before, RankedMatchmakingData after)
    {
        var old = RankedPosition.Of(before);
        var (league, division) = DescribeRank(old, before.RankedPoints);
        ShowRank(old, league, division);
        QueueBar(ShareOfDivision(old, before), ShareOfDivision(old, after), matchEndDigest.wasWinner);

        var now = RankedPosition.Of(after);
        switch (after.State)
        {
            case Unlocked when now.League == RankedLeague.Master:
                queuedAnimations.Add(new TextFade(divisionText, DescribeRank(now, after.RankedPoints).Division));
                break;
            case Unlocked:
                break;
            case LockedBracketPromotion:
                FadeLines(
                    PromotionSeries,
                    $"Win at least 2 of the next 3 games to advance to {now.League} {ToDisplayRomanNumerals(now.Bracket)}"
                );
                break;
            case LockedLeaguePromotion:
                FadeLines(PromotionSeries, $"Win at least 3 of the next 5 games to advance to {now.League}");
                break;
            case LockedDivisionDemotion or LockedBracketDemotion:
                FadeLines(DemotionDanger, DescribeDemotion(after.State, now));
                break;
            default:
                throw new InvalidOperationException($"After state: {after.State}");
        }
    }

    private void QueuePlacement(RankedMatchmakingData before, RankedMatchmakingData after)
    {
        var isNewPlayer = before.State == LockedInitialPlacement;
        shield.Show(league: null, "?");
        leagueAndBracketText.Text = isNewPlayer ? "UNRANKED" : "NEW SEASON";
        divisionText.Text = PlacementView.DescribeGoal(before.State);
        float games = isNewPlayer ? GAMES_FOR_INITIAL_PLACEMENT : GAMES_FOR_NEW_SEASON_PLACEMENT;
        QueueBar(before.GamesCompletedSinceLock / games, after.GamesCompletedSinceLock / games, isGain: true);
        if (after.State == Unlocked)
            QueueNewRank(after, isNewLeague: true);
    }

    private void QueuePromotion(RankedMatchmakingData before, RankedMatchmakingData after)
    {
        var isForLeague = before.State == LockedLeaguePromotion;
        var target = RankedPosition.Of(before);
        var goal = isForLeague
            ? $"Win at least 3 games to advance to {target.League}"
            : $"Win at least 2 games to advance to {target.League} {ToDisplayRomanNumerals(target.Bracket)}";
        ShowRank(RankedPosition.Held(before), PromotionSeries, goal);
        QueueSeriesResult(isForLeague ? GAMES_FOR_LEAGUE_PROMOTION : GAMES_FOR_BRACKET_PROMOTION, before, after);
        if (after.State != Unlocked)
            return;

        var now = RankedPosition.Of(after);
        var hasFailed = isForLeague ? now.League < target.League : now.Bracket < target.Bracket;
        if (hasFailed)
            FadeLines("PROMOTION FAILED", "");
        else
            QueueNewRank(after, isForLeague);
    }

    private void QueueDemotion(RankedMatchmakingData before, RankedMatchmakingData after)
    {
        var isForBracket = before.State == LockedBracketDemotion;
        var old = RankedPosition.Of(before);
        ShowRank(old, DemotionDanger, DescribeDemotion(before.State, old));
        QueueSeriesResult(isForBracket ? GAMES_FOR_BRACKET_DEMOTION : GAMES_FOR_DIVISION_DEMOTION, before, after);
        if (after.State != Unlocked)
            return;

        var now = RankedPosition.Of(after);
        var isDemoted = isForBracket ? now.Bracket < old.Bracket : now.Division < old.Division;
        if (!isDemoted)
        {
            FadeLines("DEMOTION AVOIDED!", "");
            return;
        }
        if (isForBracket)
            queuedAnimations.Add(new TextFade(shield.Numeral, GetLeagueImageBracketText(now.League, now.Bracket)));
        FadeLines("DEMOTED", GetDivisionText(now.Division));
    }

    private void ShowRank(RankedPosition position, string heading, string detail)
    {
        shield.Show(position.League, GetLeagueImageBracketText(position.League, position.Bracket));
        leagueAndBracketText.Text = heading;
        divisionText.Text = detail;
    }

    /// <summary>A gain is green until the fill has grown over it. A loss is red, and shrinks away.</summary>
    private void QueueBar(float from, float to, bool isGain)
    {
        progressBarUi.IsActive = true;
        var (low, high) = isGain ? (from, to) : (to, from);
        SetBar(progressBarTop, 0, low);
        SetBar(isGain ? progressBarIncrease : progressBarDecrease, low, high);
        queuedAnimations.Add(new ProgressBarAnimation(isGain ? progressBarTop : progressBarDecrease, to) { Duration = ProgressBarSeconds });
    }

    private void QueueSeriesResult(int gameCount, RankedMatchmakingData before, RankedMatchmakingData after)
    {
        SetupMatchCounters(gameCount, before.GamesCompletedSinceLock);
        var marker = matchCounters[after.GamesCompletedSinceLock - 1];
        queuedAnimations.Add(new ImageColourise(marker, SeriesMarkers.ColorOf(matchEndDigest.wasWinner)));
    }

    private void QueueNewRank(RankedMatchmakingData after, bool isNewLeague)
    {
        var position = RankedPosition.Of(after);
        if (isNewLeague)
            queuedAnimations.Add(new ImageFlip(shield.Image, LeagueShield.SpriteOf(position.League)) { OnTurned = Celebrate });
        var numeral = GetLeagueImageBracketText(position.League, position.Bracket);
        queuedAnimations.Add(new TextFade(shield.Numeral, numeral) { OnTurned = isNewLeague ? null : Celebrate });
        var (league, division) = DescribeRank(position, after.RankedPoints);
        queuedAnimations.Add(new TextFade(leagueAndBracketText, league));
        queuedAnimations.Add(new TextFade(divisionText, division) { OnTurned = ShowDivisionInBar });

        void Celebrate()
        {
            AwardStage.Burst(shield.Image.Object, Palette.Gold, count: 90, radius: 320);
            banner.Celebrate();
        }

        // After the placement games their bar is full, which would mean the end of the new division. After a series there is no bar.
        void ShowDivisionInBar()
        {
            progressBarIncrease.IsActive = false;
            SetBar(progressBarTop, 0, ShareOfDivision(position, after));
        }
    }

    private void FadeLines(string heading, string detail)
    {
        queuedAnimations.Add(new TextFade(leagueAndBracketText, heading));
        queuedAnimations.Add(new TextFade(divisionText, detail));
    }
}
