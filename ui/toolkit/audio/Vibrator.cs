/// <summary>Vibrates the device for feedback.</summary>
public static class Vibrator
{
    private const long ShortMilliseconds = 50;
    private const long LongMilliseconds = 400;

    public static void Short() => World.Current.Get<Platform>().Vibrate(ShortMilliseconds);

    public static void Long() => World.Current.Get<Platform>().Vibrate(LongMilliseconds);
}
