/*
 * Turns the body of a frame into a SocketObject in one pass from front to back. ReadBody starts a
 * reader on all bytes; Value takes a type byte and picks the method for what follows, and Array
 * and Object call Value again for their contents. Only ReadBytes moves m_Left forward, so the
 * order of the calls is the order of the bytes. Broken data ends the read with a
 * SocketDataException.
 */
using System.Buffers.Binary;
using System.Text;

namespace Quillfern.Protocol.Sockets;

/// <summary>Reads the body of a frame. Each count is compared with the bytes that are left before any memory is reserved for it.</summary>
internal ref struct ValueReader
{
    /// <summary>
    /// Array and Object recurse through Value, so this bounds the depth of the stack. The outermost
    /// object is level 1, and level 33 throws.
    /// </summary>
    private const int MOST_LEVELS = 32;

    private ReadOnlySpan<byte> m_Left;
    private int m_Level;

    public static SocketObject ReadBody(ReadOnlySpan<byte> body)
    {
        var reader = new ValueReader { m_Left = body };
        var message = reader.Value().Get<SocketObject>();
        return reader.m_Left.IsEmpty ? message : throw new SocketDataException("There are bytes after the end of a message.");
    }

    private SocketValue Value() => (WireType)ReadBytes(1)[0] switch
    {
        WireType.Null => default,
        WireType.Bool => Bool(),
        WireType.Byte => (sbyte)ReadBytes(1)[0],
        WireType.Short => Short(),
        WireType.Int => Int(),
        WireType.Long => Long(),
        WireType.Float => Float(),
        WireType.Double => Double(),
        WireType.Text => Text(),
        WireType.Bools => Many(1, static (ref r) => r.Bool()),
        WireType.Bytes => ReadBytes(Int()).ToArray(),
        WireType.Shorts => Many(2, static (ref r) => r.Short()),
        WireType.Ints => Many(4, static (ref r) => r.Int()),
        WireType.Longs => Many(8, static (ref r) => r.Long()),
        WireType.Floats => Many(4, static (ref r) => r.Float()),
        WireType.Doubles => Many(8, static (ref r) => r.Double()),
        WireType.Texts => Many(2, static (ref r) => r.Text()),
        WireType.Array => Array(),
        WireType.Object => Object(),
        WireType.LongText => Encoding.UTF8.GetString(ReadBytes(Int())),
        var type => throw new SocketDataException($"Unknown type {(byte)type}."),
    };

    private SocketArray Array()
    {
        Enter();
        var array = new SocketArray();
        for (var left = Count(1); left > 0; left--) array.Add(Value());
        m_Level--;
        return array;
    }

    private SocketObject Object()
    {
        Enter();
        var found = new SocketObject();
        // A member takes at least 3 bytes: 2 for the key's count and 1 for the type of its value.
        // If a key comes twice, the later value replaces the earlier one.
        for (var left = Count(3); left > 0; left--)
        {
            var key = Text();
            found[key] = Value();
        }
        m_Level--;
        return found;
    }

    private void Enter()
    {
        if (++m_Level > MOST_LEVELS) throw new SocketDataException($"Nested deeper than {MOST_LEVELS} levels.");
    }

    private delegate T Element<out T>(ref ValueReader reader);

    /// <summary>
    /// The delegate takes the reader by reference, because a copy of the struct would advance its
    /// own m_Left and not this one.
    /// </summary>
    private T[] Many<T>(int leastSize, Element<T> read)
    {
        var items = new T[Count(leastSize)];
        for (var i = 0; i < items.Length; i++) items[i] = read(ref this);
        return items;
    }

    /// <summary>
    /// With a leastSize of 4, a count of 300 needs 1,200 bytes. The product is at most 65,535 * 8,
    /// so it can't overflow.
    /// </summary>
    private int Count(int leastSize)
    {
        int count = BinaryPrimitives.ReadUInt16BigEndian(ReadBytes(2));
        if (count * leastSize > m_Left.Length) throw new SocketDataException($"{count} elements don't fit in {m_Left.Length} bytes.");
        return count;
    }

    private ReadOnlySpan<byte> ReadBytes(int count)
    {
        // The cast makes a negative count huge, -1 becoming 4,294,967,295, so one comparison
        // rejects it too.
        if ((uint)count > m_Left.Length) throw new SocketDataException($"{count} bytes were expected, {m_Left.Length} are left.");
        var taken = m_Left[..count];
        m_Left = m_Left[count..];
        return taken;
    }

    private bool Bool() => ReadBytes(1)[0] != 0;
    private short Short() => BinaryPrimitives.ReadInt16BigEndian(ReadBytes(2));
    private int Int() => BinaryPrimitives.ReadInt32BigEndian(ReadBytes(4));
    private long Long() => BinaryPrimitives.ReadInt64BigEndian(ReadBytes(8));
    private float Float() => BinaryPrimitives.ReadSingleBigEndian(ReadBytes(4));
    private double Double() => BinaryPrimitives.ReadDoubleBigEndian(ReadBytes(8));
    /// <summary>
    /// The inner call runs first and takes the count, then the outer one takes the text.
    /// </summary>
    private string Text() => Encoding.UTF8.GetString(ReadBytes(BinaryPrimitives.ReadUInt16BigEndian(ReadBytes(2))));
}
