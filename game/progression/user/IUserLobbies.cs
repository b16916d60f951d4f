/// <summary>The player component that forms lobbies.</summary>
public interface IUserLobbies
{
    /// <summary>Returns <see cref="PublicPlayerActivity.Unknown"/> if the player waits in no lobby.</summary>
    PublicPlayerActivity GetPublicPlayerActivity();
}
