using System.Numerics;
using CardData;

/// <summary>Asks for a family of cards.</summary>
public sealed class UIPickFamilyDialog() : ValuePicker<CardFamily>(UIDialogManager.DialogFlag.FamilyPickerDialog, "Choose a family")
{
    protected override IReadOnlyList<CardFamily> Values { get; } =
    [.. Enum.GetValues<CardFamily>().Where(static family => family != CardFamily.None)];

    protected override int Columns => 5;

    protected override Vector2 CellSize => new(144, 118);

    protected override SceneObject BuildIcon(CardFamily value, RectPlacement rect) =>
        BoardParts.Place("Icon", rect, new Image { ReceivesPointer = false }, new UIFamilyIcon { m_family = value });
}
