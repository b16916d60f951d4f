/// <summary>A player's levels after they have gained experience in one order.</summary>
public record struct AchievementXPData(int orderLevel, int totalLevel, Order order)
{
    /// <summary>The progress of the achievement that is being updated.</summary>
    public int totalProgress { get; set; }
}
