using System.Buffers.Binary;
using System.Numerics;

namespace Quillfern.GameBase.Net.Pictures;

/// <summary>Reads the size of a picture from its first bytes, so that the size is known before the picture is decoded.</summary>
public static class PictureSize
{
    /// <summary>Returns null if the data isn't a PNG, JPEG or GIF, or ends before the size.</summary>
    public static Vector2? Read(ReadOnlySpan<byte> picture) => picture switch
    {
        [0x89, (byte)'P', (byte)'N', (byte)'G', ..] when picture.Length >= 24 =>
            new Vector2(BinaryPrimitives.ReadUInt32BigEndian(picture[16..]), BinaryPrimitives.ReadUInt32BigEndian(picture[20..])),
        [(byte)'G', (byte)'I', (byte)'F', ..] when picture.Length >= 10 =>
            new Vector2(BinaryPrimitives.ReadUInt16LittleEndian(picture[6..]), BinaryPrimitives.ReadUInt16LittleEndian(picture[8..])),
        [0xFF, 0xD8, ..] => ReadJpeg(picture),
        _ => null,
    };

    /// <summary>Skips the sections of the file up to the one that contains the size.</summary>
    private static Vector2? ReadJpeg(ReadOnlySpan<byte> picture)
    {
        for (var at = 2; at + 9 <= picture.Length && picture[at] == 0xFF;)
        {
            var kind = picture[at + 1];
            var height = BinaryPrimitives.ReadUInt16BigEndian(picture[(at + 5)..]);
            var width = BinaryPrimitives.ReadUInt16BigEndian(picture[(at + 7)..]);
            if (kind is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC)) return new Vector2(width, height);
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(picture[(at + 2)..]);
        }
        return null;
    }
}
