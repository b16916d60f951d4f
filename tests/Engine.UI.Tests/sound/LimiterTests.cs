public sealed class LimiterTests
{
    private const float DoublingDecibels = 6.0206f;
    private const int Delay = 2 * Limiter.DelayFrames;

    [Theory]
    [InlineData(50)]
    [InlineData(440)]
    [InlineData(7000)]
    public void ALoudPassageIsTurnedDownWithoutClippingAndTheRestIsOnlyAmplified(double hertz)
    {
        // Three seconds, of which the second is far too loud.
        const int second = 2 * Mixer.SampleRate;
        var input = new float[3 * second];
        for (var i = 0; i < input.Length; i++)
            input[i] = (i / second == 1 ? 1 : 0.1f) * (float)Math.Cos(Math.Tau * hertz * (i / 2) / Mixer.SampleRate);

        var output = Process(input, DoublingDecibels);

        output.Max(Math.Abs).ShouldBe(Limiter.Ceiling, 1e-4);
        ShouldBeScaled(0, second - 2 * Delay, factor: 2, tolerance: 1e-4);
        ShouldBeScaled(second, 2 * second, factor: Limiter.Ceiling, tolerance: 0.02);
        ShouldBeScaled(5 * second / 2, 3 * second - Delay, factor: 2, tolerance: 1e-4);

        void ShouldBeScaled(int from, int to, float factor, double tolerance) =>
            Enumerable.Range(from, to - from).Max(i => Math.Abs(output[i + Delay] - input[i] * factor)).ShouldBeLessThan((float)tolerance);
    }

    [Fact]
    public void NoSuddenPeakPassesTheCeiling()
    {
        var random = new Random(1);
        var input = new float[10 * Mixer.SampleRate];
        for (var i = 0; i < input.Length; i += random.Next(1, 600))
            input[i] = 2 * random.NextSingle() - 1;

        Process(input, gainDecibels: 12).Max(Math.Abs).ShouldBe(Limiter.Ceiling, 1e-4);
    }

    private static float[] Process(float[] input, float gainDecibels)
    {
        const int blockLength = 1000;
        var limiter = new Limiter(gainDecibels);
        float[] output = [.. input];
        for (var start = 0; start < output.Length; start += blockLength)
            limiter.Process(output.AsSpan(start, blockLength));
        return output;
    }
}
