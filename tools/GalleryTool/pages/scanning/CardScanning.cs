using Tarvel.Infrastructure;
using Tarvel.Vision;
using VisionTool;

namespace Gallery;

/// <summary>The scanning screen over a still picture of printed cards. A script stands in for the vision engine.</summary>
internal sealed class CardScanning : ClientPage
{
    private const string Sku = "tribute-storm";

    /// <summary>The tags are fixed, because their dots are in the picture.</summary>
    private static readonly Copy[] Copies =
    [
        new("Patience, a Tiger", 0x5A31_C7E2_904B, Xp: 180, Pose(x: -15.2f, y: -5.2f, roll: -6)),
        new("Second Sunrise", 0xB4E8_1D63_7A25, Xp: 560, Pose(x: -7.7f, y: -5.5f, roll: 1)),
        new(Sku, 0x27F9_84AC_D153, Xp: 0, Pose(x: -6.4f, y: 5.2f, roll: -5)),
        new("Kilnmaw", 0xE16C_39B5_4F88, Xp: 2000, Pose(x: 0, y: -5.3f, roll: 5)),
        new("Stormcall Eyrie", 0x93D2_6E0F_A7C1, Xp: 0, Pose(x: 3.6f, y: 5.3f, roll: 3)),
    ];

    public override void Open(TestShell shell)
    {
        var all = PrintableCard.ListAll(Application.FindContent());
        var designs = Copies.ToDictionary(static copy => copy, copy => all.First(card => card.ToString() == copy.Name));
        var faces = FaceRenderer.Render(designs.Values, (Desktop.Renderer)shell.World.Get<Screen>().Renderer!);
        shell.Camera.Table.Scene = new TableScene([
            .. Copies.Select(copy => new TableCard(PrintedCard.Render(faces[designs[copy].TargetName], copy.Tag), _ => copy.Pose)),
        ]);

        // The last copy is never issued.
        foreach (var copy in Copies[..^1])
            shell.Server.Do(() => TagRegistry.Open().Import(CreateRecord(copy, designs[copy])));
        shell.StartAtMainMenu();
        shell.Player.DoOnServer<TributeServer>(static tribute => tribute.OnTributeNewlyClaimed(cardId: 1, scanCount: 18));
        shell.ClickThroughSequences();
        shell.StartScanning();
        foreach (var copy in Copies[..^1])
        {
            shell.ShowCard(copy.Pose, copy.Tag);
            shell.Wait(0.3);
        }
        shell.ClickThroughSequences();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        var waiting = shell.ShowCard(Copies[^1].Pose, tag: null);
        shell.Player.Do(() => shell.Tracker.OnVexilTagFailedRead(waiting, MarkObstacle.Covered));
        shell.Press("Show Tribute Status");
        visitor.Wait(1);
        shell.Press(shell.UI.GetScreen<ClientARCameraUI>()!.ListedCards[^1].Card!.trackedCardUI!.Object);
        visitor.Wait(1.1);

        // Otherwise every change to what draws random numbers would change the picture.
        foreach (var particles in shell.World.FindAll<Particles>())
            particles.Clear();
        visitor.TakePicture();

        shell.HideCard(waiting);
        shell.ShowCard(Copies[^1].Pose, Copies[^1].Tag);
        shell.Press("Cards found");
        shell.Press("Hide Tribute Status");
        visitor.Wait(2);
        visitor.TakePicture("refused");

        // The tabs belong to the shell, and change with the other profile screens.
        shell.Open<ClientTributeStatusUI>();
        shell.UI.HideOverlay<ClientUserProfilePageButtonsUI>();
        visitor.Wait(1);
        visitor.TakePicture("behind a status screen");
    }

    /// <summary>Lengths are centimetres.</summary>
    private static PlanePose Pose(float x, float y, float roll) => PlanePose.At(new Vector3(x, y, 39) / 100, roll, tilt: -14);

    private static TagRecord CreateRecord(Copy copy, PrintableCard design) =>
        design.Card is { } card
            ? new()
            {
                vexilTagId = (long)copy.Tag,
                cardId = card.id,
                xp = copy.Xp,
            }
            : new()
            {
                vexilTagId = (long)copy.Tag,
                sku = Sku,
                scanCount = 11,
                ownerUserId = "friend",
                ownerAccountId = "friend",
            };

    private sealed record Copy(string Name, ulong Tag, int Xp, PlanePose Pose);
}
