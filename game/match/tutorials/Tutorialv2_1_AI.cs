/// <summary>Hemlock, the opponent of the first tutorial. A card's id is its place in the unshuffled deck.</summary>
public sealed class Tutorialv2_1_AI()
    : TutorialAIBase([
        CorruptedSpirit,
        Draw,
        MantisSpitter,
        Draw,
        MantisSpitter2,
        SoulThief,
        Shambler,
        Draw,
        CorruptedSpirit2,
        Draw,
        SoulThief2,
        CorruptedSpirit3,
        Defier,
        Draw,
    ])
{
    private const int SoulThief = 1;
    private const int CorruptedSpirit = 2;
    private const int MantisSpitter = 3;
    private const int Shambler = 4;
    private const int MantisSpitter2 = 5;
    private const int SoulThief2 = 6;
    private const int CorruptedSpirit2 = 7;
    private const int Defier = 8;
    private const int CorruptedSpirit3 = 9;
}
