using System.Numerics;
using System.Runtime.InteropServices;

namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>
/// Makes sine waves. Several samples at a time are calculated by rotating a vector, which is faster than calculating each sine.
/// </summary>
internal static class Sine
{
    /// <summary>Adds a wave that shrinks by a factor of e^-decay with each sample. Returns the phase at its end, in turns.</summary>
    public static double Add(Span<float> samples, double phase, double hertz, double level = 1, double decay = 0)
    {
        var width = Vector<float>.Count;
        var turn = hertz / Mix.RATE;
        Span<float> sines = stackalloc float[width];
        Span<float> cosines = stackalloc float[width];
        for (var i = 0; i < width; i++)
        {
            var (s, c) = Math.SinCos(Math.Tau * (phase + i * turn));
            var size = level * Math.Exp(-decay * i);
            (sines[i], cosines[i]) = ((float)(s * size), (float)(c * size));
        }
        var (sine, cosine) = (new Vector<float>(sines), new Vector<float>(cosines));
        var step = Math.SinCos(Math.Tau * width * turn);
        var shrink = Math.Exp(-decay * width);
        var (turnSine, turnCosine) = (new Vector<float>((float)(step.Sin * shrink)), new Vector<float>((float)(step.Cos * shrink)));

        var groups = MemoryMarshal.Cast<float, Vector<float>>(samples);
        foreach (ref var group in groups)
        {
            group += sine;
            (sine, cosine) = (sine * turnCosine + cosine * turnSine, cosine * turnCosine - sine * turnSine);
        }
        var done = groups.Length * width;
        for (var i = done; i < samples.Length; i++) samples[i] += sine[i - done];
        return (phase + samples.Length * turn) % 1;
    }
}
