namespace CardData;

/// <summary>Elements as flags, one bit for each, so that sets of them can be tested with one AND.</summary>
[Flags]
public enum ElementBits
{
    None = 0,
    Unaligned = 1 << 0,
    Astral_Gravity = 1 << 1,
    Astral_Lunar = 1 << 2,
    Astral_Solar = 1 << 3,
    Dread_Death = 1 << 4,
    Dread_Poison = 1 << 5,
    Dread_Shadow = 1 << 6,
    Mountain_Crystal = 1 << 7,
    Mountain_Earth = 1 << 8,
    Mountain_Fire = 1 << 9,
    Nature_Animals = 1 << 10,
    Nature_Forest = 1 << 11,
    Nature_Soul = 1 << 12,
    Storm_Air = 1 << 13,
    Storm_Lightning = 1 << 14,
    Storm_Water = 1 << 15,
    Tech_Explosives = 1 << 16,
    Tech_Mechanical = 1 << 17,
    Tech_Time = 1 << 18,

    Astral_Any = Astral_Gravity | Astral_Lunar | Astral_Solar,
    Dread_Any = Dread_Death | Dread_Poison | Dread_Shadow,
    Mountain_Any = Mountain_Crystal | Mountain_Earth | Mountain_Fire,
    Nature_Any = Nature_Animals | Nature_Forest | Nature_Soul,
    Storm_Any = Storm_Air | Storm_Lightning | Storm_Water,
    Tech_Any = Tech_Explosives | Tech_Mechanical | Tech_Time,

    AstralDread_Any = Astral_Any | Dread_Any,
    AstralMountain_Any = Astral_Any | Mountain_Any,
    AstralNature_Any = Astral_Any | Nature_Any,
    AstralStorm_Any = Astral_Any | Storm_Any,
    AstralTech_Any = Astral_Any | Tech_Any,
    DreadMountain_Any = Dread_Any | Mountain_Any,
    DreadNature_Any = Dread_Any | Nature_Any,
    DreadStorm_Any = Dread_Any | Storm_Any,
    DreadTech_Any = Dread_Any | Tech_Any,
    MountainNature_Any = Mountain_Any | Nature_Any,
    MountainStorm_Any = Mountain_Any | Storm_Any,
    MountainTech_Any = Mountain_Any | Tech_Any,
    NatureStorm_Any = Nature_Any | Storm_Any,
    NatureTech_Any = Nature_Any | Tech_Any,
    StormTech_Any = Storm_Any | Tech_Any,

    Any = -1,
}
