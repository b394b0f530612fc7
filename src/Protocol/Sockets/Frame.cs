using System.Buffers;
using System.Buffers.Binary;
using System.IO.Compression;

namespace Quillfern.Protocol.Sockets;

/// <summary>
/// Writes frames. A frame is a message as it is sent: a header byte, the size of the body, and the body, which is one object. Everything is
/// big-endian.
/// </summary>
public static class Frame
{
    /// <summary>The longest body that either side accepts, compressed or not.</summary>
    public const int MOST_BYTES = 262_144;

    /// <summary>Bits of the header. The first one is always set; encrypted and tunnelled frames are refused.</summary>
    internal const byte BINARY = 0x80, ENCRYPTED = 0x40, TUNNELLED = 0x10;

    /// <summary>The bit for a body that is a zlib stream.</summary>
    internal const byte COMPRESSED = 0x20;

    /// <summary>The bit for a size of 32 bits, signed. All other sizes have 16 bits, unsigned.</summary>
    internal const byte BIG = 0x08;

    /// <summary>Returns the bytes of a message. Bodies longer than <paramref name="compressOver"/> are compressed.</summary>
    public static byte[] Write(SocketObject message, int compressOver = int.MaxValue)
    {
        var output = new ArrayBufferWriter<byte>(256);
        new ValueWriter(output).Value(message);
        var body = output.WrittenSpan;
        if (body.Length > MOST_BYTES) throw new SocketDataException($"A message of {body.Length} bytes is too long to be sent.");

        var header = BINARY;
        if (body.Length > compressOver)
        {
            body = Pack(body);
            header |= COMPRESSED;
        }
        return Wrap(header, body);
    }

    private static byte[] Wrap(byte header, ReadOnlySpan<byte> body)
    {
        var isBig = body.Length > ushort.MaxValue;
        var start = isBig ? 5 : 3;
        var frame = new byte[start + body.Length];
        frame[0] = isBig ? (byte)(header | BIG) : header;
        if (isBig) BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(1), body.Length);
        else BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(1), (ushort)body.Length);
        body.CopyTo(frame.AsSpan(start));
        return frame;
    }

    private static byte[] Pack(ReadOnlySpan<byte> body)
    {
        var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.Fastest)) stream.Write(body);
        return packed.ToArray();
    }
}
