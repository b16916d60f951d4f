using System.Numerics;
using static Engine.UI.Rects;

/// <summary>Tells how to unlock the weekly mission, and leads to card scanning.</summary>
public sealed class ClientBecomeAVipOverlay : ExplanationOverlay, IRegisteredUI
{
    public SceneObject Build()
    {
        Frame.Title = "Become a VIP";
        var text = new Label(
            "VIPs get a weekly mission with a large reward.\n\nScan any printed card except a Booster Card, or find VIP in the store."
        )
        {
            Balances = true,
        };
        var advert = new AdvertUI("missions");
        advert.OnAdvertClicked += (_, _) => Hide();
        var dialog = BuildDialog(
            new Vector2(820, 420),
            Kit.Icon("vip", At(0, 0.5f, 300, 140)),
            advert.Build(At(0, 0.5f, 300, 150)),
            Kit.Text(text, Fill(328, 0, 0, 0), 22, alignment: TextAlignment.MiddleLeft)
        );
        Frame.SetButtons(DialogButton.Cancel("Not now"), DialogButton.Confirm("Scan cards", OnScanCardsClicked));
        return dialog;
    }

    private void OnScanCardsClicked()
    {
        ClientUI.Instance.SwitchScreen<ClientARCameraUI>();
        Hide();
    }
}
