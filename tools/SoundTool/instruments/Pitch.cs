namespace Sounds;

public static class Pitch
{
    /// <summary>"D4" is the D above middle C; "F#3" and "Bb3" are sharp and flat.</summary>
    public static double Hertz(string name) => Hertz(Key(name));

    /// <summary>Returns the frequency of a MIDI note number, where 69 is 440 Hz.</summary>
    public static double Hertz(double key) => 440 * Math.Pow(2, (key - 69) / 12);

    public static int Key(string name)
    {
        var step = "C D EF G A B".IndexOf(name[0]);
        if (step < 0)
            throw new ArgumentException($"'{name}' is not a note such as D4, F#3 or Bb3");
        var key = step + 12 * (name[^1] - '0' + 1);
        return name.Length == 2 ? key : key + (name[1] == '#' ? 1 : -1);
    }
}
