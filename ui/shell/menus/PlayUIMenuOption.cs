/// <summary>An entry of the play menu, which onboarding can close or highlight.</summary>
public class PlayUIMenuOption : IntermediateMenuOption
{
    public MenuOptionType menuOption { get; init; }
}
