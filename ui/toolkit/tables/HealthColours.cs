/// <summary>The colours of a hero's health, indexed from 0 to 35.</summary>
public sealed class HealthColours : ScriptableConfig<HealthColours, Color>;
