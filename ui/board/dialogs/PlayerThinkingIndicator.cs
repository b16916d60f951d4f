using static BoardParts;

/// <summary>Says that the match waits for a decision of the opponent.</summary>
public sealed class PlayerThinkingIndicator() : BoardDialog(UIDialogManager.DialogFlag.PlayerThinkingDialog)
{
    protected override string SortingLayer => UILayers.Screen;

    protected override SceneObject[] BuildContent()
    {
        var pill = Picture("pill", InTopLeft(176, 6, 232, 38));
        pill.Add(Kit.Spinner(Rects.At(0, 0.5f, 26, 26, x: 10)));
        pill.Add(Kit.Text("Opponent is thinking", Rects.Fill(40, 0, 12, 0)));
        return [new SceneObject("Play area") { Rect = UIManager.PlayArea(), Children = [pill] }];
    }
}
