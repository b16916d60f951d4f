/// <summary>General Thornmantle, the opponent of the second tutorial. A card's id is its place in the unshuffled deck.</summary>
public sealed class Tutorialv2_2_AI()
    : TutorialAIBase([
        AshwoodDeva,
        SpiritMob,
        DriftwoodShaman,
        Draw,
        BriarWarrior,
        Draw,
        AshwoodDeva2,
        Draw,
        BriarWarrior2,
        Draw,
        InfectedWasp,
        Draw,
        SpiritMob2,
        Draw,
        SpiritMob3,
        Draw,
        SporeFeeder,
        Draw,
    ])
{
    private const int AshwoodDeva = 1;
    private const int SporeFeeder = 3;
    private const int SpiritMob = 4;
    private const int DriftwoodShaman = 5;
    private const int BriarWarrior = 6;
    private const int SpiritMob2 = 7;
    private const int AshwoodDeva2 = 8;
    private const int SpiritMob3 = 9;
    private const int BriarWarrior2 = 10;
    private const int InfectedWasp = 11;
}
