/// <summary>What a challenge lobby needs of the player's challenge manager.</summary>
public interface IOutgoingChallenges
{
    /// <param name="tidyLobby">Whether the challenge lobby is left too. A lobby that is being cancelled passes false.</param>
    void CancelAllOutgoingChallenges(bool tidyLobby);
}
