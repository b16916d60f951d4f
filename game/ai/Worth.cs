/// <summary>A value in health points, split into damage to the enemy, healing, and everything else.</summary>
internal readonly record struct Worth(float Offence, float Defence, float Utility)
{
    public float Total => Offence + Defence + Utility;

    public static Worth operator +(Worth one, Worth other) =>
        new(one.Offence + other.Offence, one.Defence + other.Defence, one.Utility + other.Utility);

    public static Worth operator -(Worth one, Worth other) => one + other * -1;

    public static Worth operator *(Worth one, float times) => new(one.Offence * times, one.Defence * times, one.Utility * times);
}
