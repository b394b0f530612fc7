// Makes the sounds of a folder and writes each take as a WAV file, to be heard and measured:
//   dotnet run --project bench/Sounds -c Release sound /tmp/sounds [NAME …]
using System.Runtime.InteropServices;
using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;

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

// The loudest twentieth of a second, below full scale.
static double Loudness(SoundBuffer buffer)
{
    var (window, loudest) = (buffer.Rate / 20 * buffer.Channels, 0.0);
    for (var i = 0; i < buffer.Samples.Length; i += window / 2)
    {
        var sum = 0.0;
        foreach (var sample in buffer.Samples.AsSpan(i, Math.Min(window, buffer.Samples.Length - i))) sum += (double)sample * sample;
        loudest = Math.Max(loudest, sum / window);
    }
    return 10 * Math.Log10(loudest / short.MaxValue / short.MaxValue + 1e-12);
}

static void Write(string path, SoundBuffer buffer)
{
    using var writer = new BinaryWriter(File.Create(path));
    var bytes = buffer.Samples.Length * 2;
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
    writer.Write(MemoryMarshal.AsBytes(buffer.Samples.AsSpan()));
}
