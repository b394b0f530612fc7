/*
 * Scales the takes of a sound by one common gain, trims and fades their ends, and converts them to
 * 16-bit samples. The peak is measured over all takes first, so their differences in loudness
 * remain. FadeEnd changes the mix itself, so a mix should be finished only once.
 */
namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>Turns mixes into samples for a host.</summary>
internal static class Master
{
    private const float SILENCE = 0.00005f;
    private const int LAST_FADE = Mix.RATE / 200;

    public static SoundBuffer[] Finish(Mix[] takes, bool loops, double loudness)
    {
        var peak = takes.Max(Peak);
        // With loudness 0.8 and peaks of 0.5 and 0.25, the gain is 1.6 and the takes peak at 0.8
        // and 0.4. If all are silent, gain 0 avoids a division by zero.
        return Array.ConvertAll(takes, take => Finish(take, loops, peak > 0 ? (float)loudness / peak : 0));
    }

    private static float Peak(Mix mix)
    {
        var peak = 0f;
        foreach (var sample in mix.Left.AsSpan(0, mix.Length)) peak = Math.Max(peak, Math.Abs(sample));
        foreach (var sample in mix.Right.AsSpan(0, mix.Length)) peak = Math.Max(peak, Math.Abs(sample));
        return peak;
    }

    private static SoundBuffer Finish(Mix mix, bool loops, float gain)
    {
        // A loop keeps its exact length and isn't faded, since its end must run on into its
        // beginning.
        var length = loops ? mix.Length : LengthHeard(mix, gain);
        if (!loops) FadeEnd(mix, length);
        var left = mix.Left.AsSpan(0, length);
        var right = mix.Right.AsSpan(0, length);
        var channels = left.SequenceEqual(right) ? 1 : 2;
        return new SoundBuffer(Samples(left, right, channels, gain), channels, Mix.RATE);
    }

    private static int LengthHeard(Mix mix, float gain)
    {
        // Measured after the gain, where SILENCE is about 1.6 steps of a 16-bit sample. A silent
        // take shrinks to one sample.
        var length = mix.Length;
        while (length > 1 && Math.Max(Math.Abs(mix.Left[length - 1]), Math.Abs(mix.Right[length - 1])) * gain < SILENCE) length--;
        return length;
    }

    private static void FadeEnd(Mix mix, int length)
    {
        for (var i = 0; i < Math.Min(LAST_FADE, length); i++)
        {
            mix.Left[length - 1 - i] *= (float)i / LAST_FADE;
            mix.Right[length - 1 - i] *= (float)i / LAST_FADE;
        }
    }

    private static short[] Samples(ReadOnlySpan<float> left, ReadOnlySpan<float> right, int channels, float gain)
    {
        var samples = new short[left.Length * channels];
        for (var i = 0; i < left.Length; i++)
        {
            samples[i * channels] = (short)MathF.Round(left[i] * gain * short.MaxValue);
            if (channels == 2) samples[i * 2 + 1] = (short)MathF.Round(right[i] * gain * short.MaxValue);
        }
        return samples;
    }
}
