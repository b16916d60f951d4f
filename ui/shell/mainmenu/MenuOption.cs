/// <summary>Says which onboarding entry an object of a menu stands for.</summary>
public sealed class MenuOption : Component
{
    public MenuOptionType menuOptionType { get; init; }
}
