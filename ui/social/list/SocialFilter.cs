/// <summary>The lists of the social panel.</summary>
public enum SocialFilter
{
    None,
    Friends,
    Blocked,
    Nearby,
    Challenges,
    Recents,
}
