namespace Quillfern.Protocol.Sockets;

/// <summary>The type byte in front of every value.</summary>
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
    Text = 8,
    Bools = 9,
    Bytes = 10,
    Shorts = 11,
    Ints = 12,
    Longs = 13,
    Floats = 14,
    Doubles = 15,
    Texts = 16,
    Array = 17,
    Object = 18,
    LongText = 20,
}

/// <summary>
/// Thrown if received or written data breaks the rules of the socket: a frame, a value, or a key with another type than expected.
/// </summary>
public sealed class SocketDataException(string message, Exception? inner = null) : Exception(message, inner);
