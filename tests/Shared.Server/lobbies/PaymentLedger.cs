/// <summary>Watches one server's matches and payments, to show that every seat of a started match is paid exactly once.</summary>
public sealed class PaymentLedger
{
    private readonly Dictionary<(ProfileId Player, LobbyId Match), int> paymentsBySeat = [];
    private readonly Dictionary<ProfileId, int> paidXP = [];
    private readonly HashSet<LobbyId> startedMatches = [];
    private readonly Dictionary<ProfileId, RankedTally> rankedTallies = [];

    public int MatchCount => startedMatches.Count;

    public int PaymentCount => paymentsBySeat.Values.Sum();

    /// <summary>Returns the experience that a digest reports, over all orders.</summary>
    public static int CountXP(MatchEndDigest digest, OnlineUserServer user) =>
        digest.orderXPChanges.Sum(change => user.orderCurve.GetXPDiff(change.xpChange.xpBefore, change.xpChange.xpAfter));

    /// <summary>Call this in the server's configuration.</summary>
    public void Install(World world)
    {
        world.Get<PlayerEntity>().CreateExtraComponents = () => [new PlayerWatcher(this)];
        world.Add(new SceneObject(nameof(PaymentLedger)) { SurvivesSceneChange = true, Components = [new MatchWatcher(this)] });
    }

    /// <summary>Describes the seats that were paid twice, and those that were not paid.</summary>
    public IEnumerable<string> FindErrors(bool allowUnpaid = false) =>
        paymentsBySeat
            .Where(seat => seat.Value > 1 || (seat.Value == 0 && !allowUnpaid))
            .Select(static seat => $"{seat.Key.Player} was paid {seat.Value} times for {seat.Key.Match}");

    /// <summary>Returns the experience that all of a player's digests have reported.</summary>
    public int GetPaidXP(ProfileId player) => paidXP.GetValueOrDefault(player);

    /// <summary>Returns the fewest and the most ranked results that a player can have: a lobby without a match costs one at most.</summary>
    public (int Min, int Max) GetRankedResultRange(ProfileId player) =>
        rankedTallies.TryGetValue(player, out var tally) ? (tally.PaidMatches, tally.FilledLobbies.Count) : (0, 0);

    private sealed class RankedTally
    {
        /// <summary>Not by id: a player who has left a lobby can find the same one again.</summary>
        public HashSet<FormingLobbyView> FilledLobbies { get; } = [];

        public int PaidMatches { get; set; }
    }

    private sealed class MatchWatcher(PaymentLedger ledger) : Component
    {
        protected override void OnLateUpdate()
        {
            if (!ActiveMatchTable.IsInstantiated)
                return;
            foreach (var match in ActiveMatchTable.Instance.Matches)
            {
                if (!match.HasStarted || !ledger.startedMatches.Add(match.LobbyId))
                    continue;
                foreach (var person in match.Lobby.PlayersInLobby.Where(static player => !player.IsAIPlayer()))
                    ledger.paymentsBySeat.TryAdd((person.profileId, match.LobbyId), 0);
            }
        }
    }

    private sealed class PlayerWatcher(PaymentLedger ledger) : Component
    {
        private LobbyManagerServer? lobbies;
        private RankedTally ranked = null!;

        protected override void OnStarted()
        {
            lobbies = Object.Get<LobbyManagerServer>();
            ranked = ledger.rankedTallies.GetOrCreate(Object.Get<SessionComponent>()!.profileId);
            Object.Get<ActiveMatchPlayerServer>()!.OnMatchEndProcessed += Record;
        }

        protected override void OnLateUpdate()
        {
            if (lobbies?.GetFormationView(LobbyType.Matchmade) is { MatchmakingType: MatchmakingType.Ranked, playerLimit: > 0 } view)
                ranked.FilledLobbies.Add(view);
        }

        private void Record(MatchEndDigest digest)
        {
            var player = Object.Get<SessionComponent>()!.profileId;
            var seat = (player, digest.lobbyId!);
            ledger.paymentsBySeat[seat] = ledger.paymentsBySeat.GetValueOrDefault(seat) + 1;

            if (digest.matchmakingType == MatchmakingType.Ranked)
                ranked.PaidMatches++;
            ledger.paidXP[player] = ledger.GetPaidXP(player) + CountXP(digest, Object.Get<OnlineUserServer>()!);
        }
    }
}
