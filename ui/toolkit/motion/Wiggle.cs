using System.Numerics;

/// <summary>Moves its object randomly around the position where it was enabled.</summary>
public sealed class Wiggle : Component
{
    /// <summary>The seconds in which it would reach its destination.</summary>
    public float speed = 1;

    /// <summary>How far it may go to each side, upwards and downwards.</summary>
    public float amplitude = 2;

    /// <summary>The number of fixed steps after which it picks a new destination.</summary>
    public int octaves = 4;

    private Vector3 startPosition;
    private Vector3 destination;
    private Vector3 vel;
    private int currentTime;

    // The first destination is the start position. Otherwise the object would head for the world's origin.
    protected override void OnEnabled() => startPosition = destination = Placement.Position;

    protected override void OnFixedStep()
    {
        if (currentTime > octaves)
        {
            currentTime = 0;
            destination = generateRandomVector(amplitude);
        }
        var place = Placement.Position;
        place.X = Spring.Towards(place.X, destination.X, ref vel.X, speed, Clock.FixedStep);
        place.Y = Spring.Towards(place.Y, destination.Y, ref vel.Y, speed, Clock.FixedStep);
        Placement.Position = place;
        currentTime++;
    }

    private Vector3 generateRandomVector(float amplitude) =>
        startPosition + new Vector3(World.Random.Between(-amplitude, amplitude), World.Random.Between(-amplitude, amplitude), 0);
}
