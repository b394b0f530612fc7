using System.Runtime.InteropServices;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Sound.Synthesis;
using Quillfern.Engine.Storage;

namespace Quillfern.Engine.Sound;

/// <summary>
/// Keeps rendered sounds in a folder, so that they needn't be rendered again at each start. The file names contain the digest of the
/// sound's recipe. A sound that can't be written, for example because the disk is full, stays in memory.
/// </summary>
public sealed class SoundCache(string path, Func<long>? free = null)
{
    private const int FORMAT = 0x31534651; // "QFS1"

    private readonly SpareFolder m_Folder = new(path, free);

    public IReadOnlyList<SoundBuffer> Get(Recipe recipe)
    {
        var name = $"{recipe.Name}-{recipe.Digest}.takes";
        var file = m_Folder.PathOf(name);
        if (Read(file) is { } kept) return kept;
        var takes = recipe.Render();
        try
        {
            if (!m_Folder.TryWrite(name, Pack(takes))) return takes;
            foreach (var old in Directory.GetFiles(path, recipe.Name + "-*"))
                if (old != file) File.Delete(old);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The sound {recipe.Name} can't be cached: {fault.Message}");
        }
        return Read(file) ?? takes;
    }

    private static SoundBuffer[]? Read(string file)
    {
        try
        {
            if (!File.Exists(file)) return null;
            using var reader = new BinaryReader(File.OpenRead(file));
            if (reader.ReadInt32() != FORMAT) return null;
            var takes = new SoundBuffer[reader.ReadInt32()];
            for (var i = 0; i < takes.Length; i++)
            {
                var (channels, rate, length) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
                if (length < 0 || length > reader.BaseStream.Length / sizeof(short)) return null;
                var start = reader.BaseStream.Position;
                reader.BaseStream.Position += length * sizeof(short);
                takes[i] = new SoundBuffer(() => ReadSamples(file, start, length), length, channels, rate);
            }
            if (reader.BaseStream.Position > reader.BaseStream.Length) return null;
            // Read the whole file once, so that the system has it in memory when the sound is played.
            reader.BaseStream.Position = 0;
            reader.BaseStream.CopyTo(Stream.Null);
            return takes;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The cached sound {Path.GetFileName(file)} can't be read: {fault.Message}");
            return null;
        }
    }

    /// <summary>Reads the samples of a cached sound, or returns silence if its file can't be read any more.</summary>
    private static short[] ReadSamples(string file, long start, int length)
    {
        var samples = new short[length];
        try
        {
            using var stream = File.OpenRead(file);
            stream.Position = start;
            stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The cached sound {Path.GetFileName(file)} can't be read: {fault.Message}");
        }
        return samples;
    }

    private static ReadOnlySpan<byte> Pack(IReadOnlyList<SoundBuffer> takes)
    {
        var content = new MemoryStream();
        using var writer = new BinaryWriter(content);
        writer.Write(FORMAT);
        writer.Write(takes.Count);
        foreach (var take in takes)
        {
            writer.Write(take.Channels);
            writer.Write(take.Rate);
            var samples = take.Read();
            writer.Write(samples.Length);
            writer.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
        }
        writer.Flush();
        return content.GetBuffer().AsSpan(0, (int)content.Length);
    }
}
