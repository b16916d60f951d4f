using Tarvel.Infrastructure;

/// <summary>The outcome of one login.</summary>
public sealed class LoginResult(LoginResultCode code, List<UserGameProfile>? userGameProfiles = null) : NetworkLoginResult
{
    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public LoginResult()
        : this(default) { }

    public LoginResultCode ResultCode { get; set; } = code;

    /// <summary>The profiles between which the player must choose after an account conflict. Otherwise empty.</summary>
    public List<UserGameProfile> UserGameProfiles { get; set; } = userGameProfiles ?? [];

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((int)ResultCode);
        writer.Write(UserGameProfiles, NetworkTypeNameHandling.Auto);
    }

    public void Deserialise(NetworkReader reader)
    {
        ResultCode = (LoginResultCode)reader.ReadInt32();
        UserGameProfiles = reader.ReadList<UserGameProfile>();
    }
}
