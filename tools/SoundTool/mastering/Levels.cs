using Engine.UI;

namespace Sounds;

/// <summary>The levels of a finished file as the game decodes it, and the rules for them.</summary>
/// <param name="Loudness">In decibels, as <see cref="Recipe.Measure"/> defines it.</param>
/// <param name="Peak">The highest sample, where 1 is full scale.</param>
/// <param name="AudibleShare">The share of the energy above 200 Hz. The speakers of a laptop play nothing below.</param>
public sealed record Levels(double Loudness, double Peak, double AudibleShare)
{
    /// <summary>The game amplifies the sum of all sounds by 9 dB and limits it to -1 dBFS. A higher peak would turn them all down.</summary>
    public const double MaxPeak = 0.31;

    private const double MinLoudness = -31;
    private const double MaxLoudness = -16;
    private const double LoudnessTolerance = 0.5;
    private const double MinAudibleShare = 0.33;
    private const double SmallSpeakerHertz = 200;

    /// <param name="opus">The bytes of the file.</param>
    public static Levels Of(byte[] opus, Recipe recipe)
    {
        var track = Decode(opus);
        var loudness = recipe.Measure(track);
        var peak = Math.Max(track.Left.Peak(), track.Right.Peak());
        var energy = Energy(track);
        track.Each(RemoveLows);
        return new Levels(loudness, peak, Energy(track) / energy);
    }

    /// <summary>Returns a message for each rule that the file breaks.</summary>
    public IEnumerable<string> FindProblems(Recipe recipe)
    {
        if (Peak > MaxPeak)
            yield return $"its peak is {Peak:f3}, and the highest allowed is {MaxPeak}";
        if (recipe.Loudness is < MinLoudness or > MaxLoudness)
            yield return $"its recipe asks for {recipe.Loudness} dB, and sounds have {MinLoudness} to {MaxLoudness} dB";
        if (Math.Abs(Loudness - recipe.Loudness) > LoudnessTolerance)
            yield return $"its loudness is {Loudness:f1} dB instead of {recipe.Loudness}, because the limiter lowers its peaks";
        if (AudibleShare < MinAudibleShare)
            yield return $"{AudibleShare:p0} of its energy is above {SmallSpeakerHertz} Hz, and a laptop needs {MinAudibleShare:p0}";
    }

    public override string ToString() => $"{Loudness, 7:f1} dB loud {Peak, 6:f2} peak {AudibleShare, 6:p0} above {SmallSpeakerHertz} Hz";

    private static Track Decode(byte[] opus)
    {
        var file = OpusFile.Parse(opus);
        var samples = file.Decode();
        var track = new Track(file.Frames / (double)Wave.Rate);
        for (var i = 0; i < track.Length; i++)
        {
            track.Left[i] = samples[file.Channels * i] / (float)short.MaxValue;
            track.Right[i] = samples[file.Channels * (i + 1) - 1] / (float)short.MaxValue;
        }
        return track;
    }

    private static double Energy(Track track) => track.Left.Concat(track.Right).Sum(static sample => (double)sample * sample);

    /// <summary>The widths of the two stages make the response flat above the cutoff, and steep below.</summary>
    private static float[] RemoveLows(float[] wave) => wave.HighPass(SmallSpeakerHertz, 1.85).HighPass(SmallSpeakerHertz, 0.77);
}
