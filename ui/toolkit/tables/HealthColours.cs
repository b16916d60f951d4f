/// <summary>By a hero's health, 0 to 35.</summary>
public sealed class HealthColours : ScriptableConfig<HealthColours, Color>;
