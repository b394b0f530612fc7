/*
 * Checks the binary framing of socket messages in both directions. A frame is a header byte, a
 * size of two or four bytes and a body that holds one object. Frame.Write builds it, and
 * FrameReader collects bytes with Append until TryRead can hand out a whole message. The tests
 * compare bytes written by hand, cut a stream into pieces, and make sure that damaged, deeply
 * nested or oversized frames end in a SocketDataException.
 */
using System.Buffers.Binary;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tests.Sockets;

public class FrameTests
{
    // The bodies were written by hand from the comments of WireType.
    public static TheoryData<string, SocketObject> Bodies => new()
    {
        {
            "12 0003  0001 63 02 01  0001 61 03 000d  0001 70 12 0003  0001 63 08 0008 6a6f696e526f6f6d  0001 72 04 ffffffff" +
            "0001 70 12 0001 0006 726f6f6d4964 08 0003 353031",
            new ExtensionMessage("joinRoom", new SocketObject { ["roomId"] = "501" }).ToSocketObject()
        },
        { "12 0000", [] },
        {
            "12 0002  0001 62 01 01  0004 63617264 12 0001 0004 73756974 04 00000003",
            new SocketObject { ["b"] = true, ["card"] = new SocketObject { ["suit"] = 3 } }
        },
        {
            "12 0001  0001 61 11 0006  02 ff  03 fffe  05 0000000000010000  07 3ff8000000000000  06 3f000000  00",
            new SocketObject { ["a"] = new SocketArray { (sbyte)-1, (short)-2, 65536L, 1.5, 0.5f, default } }
        },
        {
            "12 0004  0001 74 08 0005 c3a9e282ac  0001 69 0c 0002 00000001 ffffffff" +
            "0001 79 0a 00000002 01ff  0001 73 10 0002 0001 61 0000",
            new SocketObject { ["t"] = "é€", ["i"] = new[] { 1, -1 }, ["y"] = new byte[] { 1, 255 }, ["s"] = new[] { "a", "" } }
        },
        {
            "12 0004  0001 6c 0d 0001 8000000000000000  0001 62 09 0002 01 00  0001 68 0b 0001 0102  0001 64 0f 0001 bff0000000000000",
            new SocketObject
            {
                ["l"] = new[] { long.MinValue }, ["b"] = new[] { true, false }, ["h"] = new short[] { 258 }, ["d"] = new[] { -1.0 },
            }
        },
    };

    /// <summary>
    /// A body starts with 12 for an object and a count of two bytes. Each entry then has the length
    /// of its key, the key, a type byte and the value, so 0001 62 01 01 is the key b with a bool
    /// that is true. Numbers are big-endian, and entries keep the order in which they were added,
    /// or the bytes would differ.
    /// </summary>
    [Theory]
    [MemberData(nameof(Bodies))]
    public void Bodies_read_and_write_to_the_same_bytes(string body, SocketObject message)
    {
        var frame = FrameOf(body);
        Assert.Equal(Convert.ToHexString(frame), Convert.ToHexString(Frame.Write(message)));
        // Reading the frame and writing it again has to give the same bytes, which shows that the
        // reader keeps the type of each number and array.
        Assert.Equal(Convert.ToHexString(frame), Convert.ToHexString(Frame.Write(ReadOne(frame))));
    }

    [Fact]
    public void The_example_of_the_contract_comes_out_to_the_byte()
    {
        var join = new ExtensionMessage("joinRoom", new SocketObject { ["roomId"] = "501" });
        // The contract has the frame in lower-case hex, and Contains is case-sensitive.
        Assert.Contains(Convert.ToHexStringLower(Frame.Write(join.ToSocketObject())), ContractDocuments.Text);
    }

    /// <summary>
    /// Pieces of 1 and 7 bytes split headers and sizes, while 100,000 bytes hold the whole stream
    /// at once.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    [InlineData(100_000)]
    public void Messages_arrive_whole_however_the_bytes_are_cut(int piece)
    {
        var sent = new[] { 0, 10, 3000, 70_000, 1 }.Select(length => new string('x', length)).ToArray();
        // Even positions are compressed above 1024 bytes, odd ones never. So the text of 3000
        // travels packed, and the one of 70,000 goes out plain with a size that two bytes can't
        // hold.
        var stream = sent.SelectMany((text, i) => Frame.Write(new() { ["t"] = text }, i % 2 == 0 ? 1024 : int.MaxValue)).ToArray();
        var reader = new FrameReader();
        var received = new List<string>();
        foreach (var part in stream.Chunk(piece))
        {
            // A part may complete several frames or none, so reading goes on until TryRead returns
            // false. The unfinished rest stays in the reader for the next part.
            reader.Append(part);
            while (reader.TryRead(out var message)) received.Add(message.Text("t"));
        }
        Assert.Equal(sent, received);
    }

    /// <summary>
    /// The first byte says what follows: 80 is a plain binary frame, 08 added to it announces a
    /// size of four bytes, 20 compression and 40 encryption.
    /// </summary>
    [Theory]
    [InlineData("88 7fffffff")] // claims 2 GB
    [InlineData("88 ffffffff")] // a negative size
    [InlineData("c0 0003 120000")] // encrypted
    [InlineData("00 0003 120000")] // not binary
    [InlineData("80 0002 0401")] // no object
    [InlineData("80 0004 12000000")] // bytes left over
    [InlineData("80 0009 12ffff 0001 61 04 0000")] // cut off
    [InlineData("80 000c 12 0001 0001 61 0a 7fffffff 00")] // an array of 2 GB
    [InlineData("80 000b 12 0001 0001 61 0d ffff 0000")] // more elements than bytes
    [InlineData("80 0008 12 0001 0001 61 2a 00")] // an unknown type
    [InlineData("a0 0003 120000")] // not compressed at all
    public void Damaged_frames_are_refused_and_nothing_is_allocated_for_them(string frame)
    {
        var bytes = Convert.FromHexString(frame.Replace(" ", ""));
        var reader = new FrameReader();
        // Measured before Append, so that the reader's own buffer counts too.
        var before = GC.GetAllocatedBytesForCurrentThread();
        reader.Append(bytes);
        // The frames that claim a huge size have no body at all. They have to be refused on the
        // header alone, because waiting for the rest would return false instead of throwing.
        Assert.Throws<SocketDataException>(() => reader.TryRead(out _));
        // 200,000 bytes leave room for the exception and small buffers, but not for the sizes that
        // the frames claim.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 200_000);
    }

    [Fact]
    public void Nesting_and_unpacked_size_have_limits()
    {
        var nested = new SocketObject();
        for (var i = 0; i < 40; i++) nested = new SocketObject { ["o"] = nested };
        // Writing 40 levels works; it is the reader that refuses them.
        Assert.Throws<SocketDataException>(() => ReadOne(Frame.Write(nested)));

        var packed = Frame.Write(new SocketObject { ["t"] = new string('x', 200_000) }, compressOver: 0);
        // The packed frame is far below the reader's limit of 100,000 bytes. The refusal below can
        // therefore only come from the unpacked size, which is over 200,000.
        Assert.InRange(packed.Length, 10, 2_000);
        var strict = new FrameReader(mostBytes: 100_000);
        strict.Append(packed);
        Assert.Throws<SocketDataException>(() => strict.TryRead(out _));
    }

    /// <summary>
    /// Puts the header of a plain frame in front of a body given as hex. The size has two bytes, so
    /// the body may have at most 65,535.
    /// </summary>
    private static byte[] FrameOf(string hex)
    {
        var body = Convert.FromHexString(hex.Replace(" ", ""));
        var frame = new byte[3 + body.Length];
        frame[0] = 0x80;
        BinaryPrimitives.WriteUInt16BigEndian(frame.AsSpan(1), (ushort)body.Length);
        body.CopyTo(frame, 3);
        return frame;
    }

    /// <summary>
    /// Expects the bytes to hold a complete frame; an incomplete one fails the assertion.
    /// </summary>
    private static SocketObject ReadOne(byte[] frame)
    {
        var reader = new FrameReader();
        reader.Append(frame);
        Assert.True(reader.TryRead(out var message));
        return message;
    }
}
