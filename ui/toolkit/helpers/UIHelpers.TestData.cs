using CardData;

/// <content>Made-up dialogs for the developers' test panel of the board.</content>
public static partial class UIHelpers
{
    public static UIHeroDialogData CreateDummyHeroDialogData(int runtimeID, int assetID) =>
        new()
        {
            m_runtimeCardID = runtimeID,
            m_assetID = assetID,
            m_abilityList =
            [
                new(AbilityType.Custom1, enabled: true) { name = "C1-TEST!" },
                new(AbilityType.Custom2, enabled: true) { name = "C2-TEST!" },
                new(AbilityType.Custom3, enabled: true) { name = "C3-TEST!" },
            ],
        };

    public static List<UIHeroDialogData> CreateDummyHeroDialogDataList(int runtimeID, int assetID)
    {
        var time = (int)World.Current.Clock.UnscaledTime;
        return
        [
            new()
            {
                m_runtimeCardID = runtimeID,
                m_assetID = assetID,
                m_abilityList = GetDummyAbilityInfo1(),
            },
            new()
            {
                m_runtimeCardID = time,
                m_assetID = 51870281,
                m_abilityList = GetDummyAbilityInfo2(),
            },
            new()
            {
                m_runtimeCardID = time + 1,
                m_assetID = 51818087,
                m_abilityList = GetDummyAbilityInfo2(),
            },
            new()
            {
                m_runtimeCardID = time + 2,
                m_assetID = 52765321,
                m_abilityList = GetDummyAbilityInfo3(),
            },
        ];
    }

    public static List<AbilityInfo> GetDummyAbilityInfo1() => [new(AbilityType.Ability, enabled: true)];

    public static List<AbilityInfo> GetDummyAbilityInfo2() =>
        [new(AbilityType.Attack, enabled: true), new(AbilityType.Defend, enabled: true)];

    public static List<AbilityInfo> GetDummyAbilityInfo3() =>
        [new(AbilityType.Attack, enabled: true), new(AbilityType.Defend, enabled: false)];
}
