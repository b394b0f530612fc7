namespace Quillfern.Protocol.Sockets;

/// <summary>The type byte in front of every value. Numbers are signed and big-endian. Unless a type says otherwise, counts have 16 bits.</summary>
public enum WireType : byte
{
    Null = 0,
    Bool = 1,
    Byte = 2,
    Short = 3,
    Int = 4,
    Long = 5,
    Float = 6,
    Double = 7,

    /// <summary>The number of bytes, and the text in UTF-8.</summary>
    Text = 8,

    /// <summary>This and the following types are a count and bare elements, without type bytes.</summary>
    Bools = 9,

    /// <summary>A count of 32 bits, and the bytes.</summary>
    Bytes = 10,
    Shorts = 11,
    Ints = 12,
    Longs = 13,
    Floats = 14,
    Doubles = 15,
    Texts = 16,

    /// <summary>A count, and values of any types, each with its type byte.</summary>
    Array = 17,

    /// <summary>A count, and members. Each is a key, written like a <see cref="Text"/> without its type byte, and a value with its own.</summary>
    Object = 18,

    /// <summary>A text of more than 65,535 bytes, whose number of bytes has 32 bits.</summary>
    LongText = 20,
}

/// <summary>
/// Thrown if received or written data breaks the rules of the socket: a frame, a value, or a key with another type than expected.
/// </summary>
public sealed class SocketDataException(string message, Exception? inner = null) : Exception(message, inner);
