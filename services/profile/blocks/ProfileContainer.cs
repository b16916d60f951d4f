namespace Tarvel.Infrastructure;

/// <summary>A server component of a player that saves its state as one profile block. It needs a <see cref="ProfileBlockAttribute"/>.</summary>
public interface ProfileContainer
{
    /// <summary>Loads the state, once, before any component of the player starts. Throwing fails the login.</summary>
    /// <param name="reader">The stored data in the current version, or null for a player who has none yet.</param>
    void ImportState(SimpleJsonReader? reader);

    /// <summary>
    /// Writes the state as members of an open JSON object. It must have no side effects: it is called at every save, which
    /// can be before the component has started or after it was destroyed.
    /// </summary>
    void ExportState(SimpleJsonWriter writer);
}

/// <summary>A <see cref="ProfileContainer"/> without a client half.</summary>
public abstract class ProfileContainerComponent : Component, ProfileContainer
{
    public abstract void ImportState(SimpleJsonReader? reader);

    public abstract void ExportState(SimpleJsonWriter writer);
}

/// <summary>A <see cref="ProfileContainer"/> with a client half.</summary>
public abstract class ProfileContainerNetworkBehaviour : NetworkBehaviour, ProfileContainer
{
    public abstract void ImportState(SimpleJsonReader? reader);

    public abstract void ExportState(SimpleJsonWriter writer);
}
