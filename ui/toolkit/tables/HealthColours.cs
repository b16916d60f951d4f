/// <summary>The colours of a hero's health, indexed from 0 to <see cref="PlayerState.MaxHealth"/>.</summary>
public sealed class HealthColours : ScriptableConfig<HealthColours, Color>;
