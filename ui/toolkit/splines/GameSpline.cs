using System.Numerics;

/// <summary>A point of a path through a level, with a command to run there.</summary>
public sealed class Waypoint : SplinePoint
{
    public enum WaypointCommand
    {
        None,
        Wait,
        Move,
        IncrementDifficulty,
        NextLevel,
    }

    public WaypointCommand m_Command;
    public Quaternion m_Rotation = Quaternion.Identity;
    public float m_Parameter1;
    public float m_Parameter2;

    public static bool RequiresSpeedParameter(WaypointCommand command) => command is WaypointCommand.Wait or WaypointCommand.Move;

    public static bool RequiresRotation(WaypointCommand command) => command == WaypointCommand.Wait;

    public bool Wait() => m_Command == WaypointCommand.Wait;

    public bool Move() => m_Command == WaypointCommand.Move;

    public bool IncrementDifficulty() => m_Command == WaypointCommand.IncrementDifficulty;

    public bool NextLevel() => m_Command == WaypointCommand.NextLevel;
}

public sealed class WaypointArray(params Waypoint[] points)
{
    /// <summary>An offset for <see cref="WaypointPosition"/>. The path itself ignores it.</summary>
    public Vector3 m_Origin;

    public Waypoint[] m_Points = points;

    public Vector3 WaypointPosition(int index) => m_Origin + m_Points[index].m_Position;

    public Waypoint Waypoint(int index) => m_Points[index];

    public void DeletePoint(int index) => m_Points = [.. m_Points[..index], .. m_Points[(index + 1)..]];
}

/// <summary>A path whose points are waypoints.</summary>
public sealed class GameSpline : SplineBase
{
    public WaypointArray m_WaypointArray = new();

    public WaypointArray WaypointArray() => m_WaypointArray;

    public override SplinePoint[] SplinePoints() => m_WaypointArray.m_Points;

    public override void DeleteSplinePoint(int index) => m_WaypointArray.DeletePoint(index);
}
