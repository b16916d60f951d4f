namespace Tarvel.Infrastructure;

/// <summary>The number by which the backend services tell games apart.</summary>
public enum GameId;
