// Makes sounds from the recipes in a folder, writes each of them as WAV files, and prints how long and how loud they are:
//   dotnet run --project bench/Sounds -c Release sound /tmp/sounds [NAME …]
// With --keep, it only stores all sounds in a folder from which games load them. This is done before the tests run: … sound --keep FOLDER
using System.Runtime.InteropServices;
using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;

if (args is [var recipes, "--keep", var kept])
{
    var cache = new SoundCache(kept);
    Parallel.ForEach(new RecipeBook(recipes).Recipes, recipe => cache.Get(recipe));
    return 0;
}

if (args.Length < 2)
{
    Console.Error.WriteLine("Give the folder of the recipes and one for the WAV files.");
    return 2;
}

var book = new RecipeBook(args[0]);
foreach (var fault in book.Faults) Console.Error.WriteLine(fault.Message);
Directory.CreateDirectory(args[1]);
Console.WriteLine($"{"",-22}{"takes",6}{"seconds",9}{"loudness",10}{"made in",9}");
foreach (var recipe in book.Recipes)
{
    if (args.Length > 2 && !args[2..].Contains(recipe.Name)) continue;
    var before = Environment.CpuUsage.TotalTime;
    var takes = recipe.Render();
    var time = (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
    var loudness = takes.Average(Loudness);
    Console.WriteLine($"{recipe.Name,-22}{takes.Count,6}{takes.Average(take => take.Seconds),9:0.00}{loudness,7:0.0} dB{time,6:0} ms");
    for (var i = 0; i < takes.Count; i++) Write(Path.Combine(args[1], $"{recipe.Name}-{i + 1}.wav"), takes[i]);
}
return book.Faults.Count == 0 ? 0 : 1;

// Returns the loudness of the loudest tenth of a second in decibels, measured as broadcasters do. If there is only one channel, both
// loudspeakers play it.
static double Loudness(SoundBuffer buffer)
{
    var (samples, window) = (buffer.Read(), buffer.Rate / 10);
    var power = new double[samples.Length / buffer.Channels + window];
    for (var channel = 0; channel < buffer.Channels; channel++)
    {
        var (head, low) = (Weight.Head(buffer.Rate), Weight.Low(buffer.Rate));
        for (var i = 0; i < power.Length; i++)
        {
            var at = i * buffer.Channels + channel;
            var heard = low.Pass(head.Pass(at < samples.Length ? samples[at] / 32768.0 : 0));
            power[i] += heard * heard * 2 / buffer.Channels;
        }
    }
    var (sum, loudest) = (0.0, 0.0);
    for (var i = 0; i < power.Length; i++)
    {
        sum += power[i] - (i < window ? 0 : power[i - window]);
        loudest = Math.Max(loudest, sum / window);
    }
    return 10 * Math.Log10(loudest + 1e-12) - 0.69;
}

static void Write(string path, SoundBuffer buffer)
{
    using var writer = new BinaryWriter(File.Create(path));
    var samples = buffer.Read();
    var bytes = samples.Length * 2;
    writer.Write("RIFF"u8);
    writer.Write(36 + bytes);
    writer.Write("WAVEfmt "u8);
    writer.Write(16);
    writer.Write((short)1);
    writer.Write((short)buffer.Channels);
    writer.Write(buffer.Rate);
    writer.Write(buffer.Rate * buffer.Channels * 2);
    writer.Write((short)(buffer.Channels * 2));
    writer.Write((short)16);
    writer.Write("data"u8);
    writer.Write(bytes);
    writer.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
}

/// <summary>One of two filters for measuring loudness. The first imitates the head, and the second how badly ears hear low tones.</summary>
internal sealed class Weight
{
    private readonly double[] m_In, m_Out;
    private double m_X1, m_X2, m_Y1, m_Y2;

    private Weight(double[] input, double[] output) => (m_In, m_Out) = (input, output);

    public static Weight Head(int rate)
    {
        const double Q = 0.70718, HIGH = 1.58486, MIDDLE = 1.25872;
        var k = Math.Tan(Math.PI * 1681.974 / rate);
        var unit = 1 + k / Q + k * k;
        return new([(HIGH + MIDDLE * k / Q + k * k) / unit, 2 * (k * k - HIGH) / unit, (HIGH - MIDDLE * k / Q + k * k) / unit],
            [2 * (k * k - 1) / unit, (1 - k / Q + k * k) / unit]);
    }

    public static Weight Low(int rate)
    {
        const double Q = 0.50033;
        var k = Math.Tan(Math.PI * 38.13547 / rate);
        var unit = 1 + k / Q + k * k;
        return new([1, -2, 1], [2 * (k * k - 1) / unit, (1 - k / Q + k * k) / unit]);
    }

    public double Pass(double x)
    {
        var y = m_In[0] * x + m_In[1] * m_X1 + m_In[2] * m_X2 - m_Out[0] * m_Y1 - m_Out[1] * m_Y2;
        (m_X2, m_X1, m_Y2, m_Y1) = (m_X1, x, m_Y1, y);
        return y;
    }
}
