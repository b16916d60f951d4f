/// <summary>Realgar, the opponent of the third tutorial. A card's id is its place in the unshuffled deck.</summary>
public sealed class Tutorialv2_3_AI()
    : TutorialAIBase([
        BrassMercenary,
        DugoutSentinel,
        SmartBomb,
        Draw,
        Looper,
        Draw,
        ChronoMoth,
        BrassFixer,
        Draw,
        ChronoMoth2,
        Draw,
        BrassMercenary2,
        Draw,
        BrassMercenary3,
        Draw,
    ])
{
    private const int SmartBomb = 1;
    private const int DugoutSentinel = 3;
    private const int BrassMercenary = 4;
    private const int Looper = 5;
    private const int ChronoMoth = 6;
    private const int BrassFixer = 7;
    private const int ChronoMoth2 = 8;
    private const int BrassMercenary2 = 9;
    private const int BrassMercenary3 = 10;
}
