/// <summary>The player component that submits order levels to the leaderboards.</summary>
public interface IUserLeaderboards
{
    /// <param name="specificOrder"><see cref="Order.None"/> stands for all orders.</param>
    void SendOrderLevelUpdate(Order specificOrder);
}
