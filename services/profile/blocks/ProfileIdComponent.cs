namespace Tarvel.Infrastructure;

/// <summary>Ties a player's entity to the profile whose blocks its components hold.</summary>
public class ProfileIdComponent : NetworkBehaviour
{
    public ProfileId profileId = ProfileId.InvalidId;

    /// <summary>The account that the profile belongs to.</summary>
    public ProfileId parentId = ProfileId.InvalidId;

    /// <summary>The key of the profile lock. Never log it.</summary>
    public string? writeKey;

    private List<ProfileContainer>? profileContainers;

    /// <summary>The entity's containers as last collected. The list stays usable after the entity is destroyed.</summary>
    public IReadOnlyList<ProfileContainer> ProfileContaineRs => profileContainers ??= CollectContainers();

    /// <summary>Collects the containers again, to include any that were added since the login.</summary>
    public void UpdateProfileContainers() => profileContainers = CollectContainers();

    public string SerialiseSaveProfile() => Profile.SerialiseProfile(ProfileContaineRs);

    private List<ProfileContainer> CollectContainers() => [.. Profile.GetProfileContainerComponents(this)];
}
