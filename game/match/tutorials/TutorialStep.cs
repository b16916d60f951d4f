/// <summary>One dialog of a tutorial.</summary>
/// <param name="Number">Identifies the step to the view, which keeps its highlights under that number.</param>
/// <param name="Location">An anchor on the board, or one of the three layouts that cover it.</param>
/// <param name="AssetID">The definition of the card shown with the text, or <see cref="NoCard"/>.</param>
public sealed record TutorialStep(int Number, TutorialLocation Location, string Header, string Body, string? Footer, int AssetID)
{
    public const int NoCard = -1;

    /// <summary>Opens the dialog on <paramref name="ui"/>.</summary>
    /// <param name="onClosed">Called when the player has closed it. Null leaves it open while the player acts.</param>
    public void Show(UIBaseBoard ui, Action? onClosed)
    {
        switch (Location)
        {
            case TutorialLocation.CardBehind:
                ui.ShowTutorialDialog1(Number, AssetID, Header, Body, Footer, onClosed);
                break;
            case TutorialLocation.CardInfront:
                ui.ShowTutorialDialog2(Number, AssetID, Header, Body, Footer, onClosed);
                break;
            case TutorialLocation.Response:
                ui.ShowTutorialDialog4(Number, Header, Body, Footer, onClosed);
                break;
            default:
                ui.ShowTutorialDialog3(Number, Header, Body, Footer, Location, onClosed);
                break;
        }
    }
}
