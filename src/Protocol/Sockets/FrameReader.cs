/*
 * Turns a stream of bytes, which arrives in pieces of any size, back into socket objects, one for
 * each frame. Append collects bytes in a buffer, and TryRead is then called until it returns
 * false, since one piece can hold several frames or only part of one. Both methods move positions
 * in the same buffer, so calls mustn't overlap.
 */
using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.IO.Compression;

namespace Quillfern.Protocol.Sockets;

/// <summary>
/// Cuts received bytes into messages. After a <see cref="SocketDataException"/>, nothing that follows can be read correctly, so the
/// connection must be closed.
/// </summary>
public sealed class FrameReader(int mostBytes = Frame.MOST_BYTES)
{
    /// <summary>
    /// Bytes from m_Start up to, but not including, m_End are waiting to be read. Those before are
    /// used up, those after are free.
    /// </summary>
    private byte[] m_Bytes = new byte[1024];
    private int m_Start;
    private int m_End;

    /// <summary>Adds received bytes. They need more and more memory unless <see cref="TryRead"/> takes out all complete messages.</summary>
    public void Append(ReadOnlySpan<byte> received)
    {
        MakeRoom(received.Length);
        received.CopyTo(m_Bytes.AsSpan(m_End));
        m_End += received.Length;
    }

    /// <summary>Takes out the next message. Returns false if the message hasn't arrived completely.</summary>
    public bool TryRead([NotNullWhen(true)] out SocketObject? message)
    {
        message = null;
        var bytes = m_Bytes.AsSpan(m_Start, m_End - m_Start);
        if (bytes.IsEmpty) return false;

        var header = bytes[0];
        if ((header & Frame.BINARY) == 0 || (header & (Frame.ENCRYPTED | Frame.TUNNELLED)) != 0)
            throw new SocketDataException($"A frame can't begin with {header:x2}.");
        var start = (header & Frame.BIG) != 0 ? 5 : 3;
        if (bytes.Length < start) return false;

        var size = start == 5 ? BinaryPrimitives.ReadInt32BigEndian(bytes[1..]) : BinaryPrimitives.ReadUInt16BigEndian(bytes[1..]);
        if (size < 0 || size > mostBytes) throw new SocketDataException($"A frame of {size} bytes is too long.");
        // Nothing is consumed yet, so the next call starts at the same header. After 80 00 05, for
        // example, 3 + 5 = 8 bytes are needed.
        if (bytes.Length < start + size) return false;

        var body = bytes.Slice(start, size);
        m_Start += start + size;
        message = ValueReader.ReadBody((header & Frame.COMPRESSED) != 0 ? Unpack(body) : body);
        return true;
    }

    private void MakeRoom(int count)
    {
        if (m_End + count <= m_Bytes.Length) return;
        var held = m_End - m_Start;
        // Moving the held bytes to the front is enough if that frees the space. Otherwise the
        // array at least doubles: 1000 held and 500 new bytes need 2048 instead of 1024.
        var into = held + count <= m_Bytes.Length ? m_Bytes : new byte[Math.Max(held + count, m_Bytes.Length * 2)];
        m_Bytes.AsSpan(m_Start, held).CopyTo(into);
        (m_Bytes, m_Start, m_End) = (into, 0, held);
    }

    private ReadOnlySpan<byte> Unpack(ReadOnlySpan<byte> body)
    {
        try
        {
            using var stream = new ZLibStream(new MemoryStream(body.ToArray()), CompressionMode.Decompress);
            var unpacked = new byte[Math.Min(mostBytes, body.Length * 4)];
            for (var length = 0; ;)
            {
                var read = stream.Read(unpacked, length, unpacked.Length - length);
                if (read == 0) return unpacked.AsSpan(0, length);
                length += read;
                if (length < unpacked.Length) continue;
                if (length > mostBytes) throw new SocketDataException($"A packed frame holds more than {mostBytes} bytes.");
                // The extra byte tells a body of exactly the limit, whose next read returns 0,
                // from a longer one, which fills it and throws. The array must grow before that
                // read, as reading into no space also returns 0.
                Array.Resize(ref unpacked, Math.Min(mostBytes + 1, length * 2));
            }
        }
        catch (InvalidDataException fault)
        {
            throw new SocketDataException("A packed frame can't be unpacked.", fault);
        }
    }
}
