using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Quillfern.Protocol.Sockets;

/// <summary>
/// A value with the type that it has on the socket. Only types that can be sent are converted to it. An int stays an int, and a long stays
/// a long. Only numbers from JSON can be read as any type of number.
/// </summary>
public readonly struct SocketValue
{
    private readonly object? m_Data;
    private readonly bool m_IsFromJson;

    private SocketValue(WireType type, object? data) => (Type, m_Data) = data is null ? (WireType.Null, null) : (type, data);

    private SocketValue(SocketValue number) => (Type, m_Data, m_IsFromJson) = (number.Type, number.m_Data, true);

    public WireType Type { get; }

    /// <summary>Marks a number that JSON contains, where numbers have no type.</summary>
    internal static SocketValue FromJson(SocketValue number) => new(number);

    public static implicit operator SocketValue(bool value) => new(WireType.Bool, value);
    public static implicit operator SocketValue(sbyte value) => new(WireType.Byte, value);
    public static implicit operator SocketValue(short value) => new(WireType.Short, value);
    public static implicit operator SocketValue(int value) => new(WireType.Int, value);
    public static implicit operator SocketValue(long value) => new(WireType.Long, value);
    public static implicit operator SocketValue(float value) => new(WireType.Float, value);
    public static implicit operator SocketValue(double value) => new(WireType.Double, value);
    public static implicit operator SocketValue(string? value) => new(WireType.Text, value);
    public static implicit operator SocketValue(bool[]? value) => new(WireType.Bools, value);
    public static implicit operator SocketValue(byte[]? value) => new(WireType.Bytes, value);
    public static implicit operator SocketValue(short[]? value) => new(WireType.Shorts, value);
    public static implicit operator SocketValue(int[]? value) => new(WireType.Ints, value);
    public static implicit operator SocketValue(long[]? value) => new(WireType.Longs, value);
    public static implicit operator SocketValue(float[]? value) => new(WireType.Floats, value);
    public static implicit operator SocketValue(double[]? value) => new(WireType.Doubles, value);
    public static implicit operator SocketValue(string[]? value) => new(WireType.Texts, value);
    public static implicit operator SocketValue(SocketArray? value) => new(WireType.Array, value);
    public static implicit operator SocketValue(SocketObject? value) => new(WireType.Object, value);

    /// <summary>Returns the value if it has exactly this type, otherwise throws. Only numbers from JSON are converted.</summary>
    public T Get<T>()
    {
        if (m_Data is T found) return found;
        if (m_IsFromJson && ToNumber<T>(out var number)) return number;
        throw new SocketDataException($"{typeof(T).Name} was expected, {Type} came.");
    }

    private bool ToNumber<T>([MaybeNullWhen(false)] out T number)
    {
        number = default;
        if (!typeof(T).IsPrimitive || typeof(T) == typeof(bool)) return false;
        // ChangeType would round to the nearest whole number.
        var exact = m_Data is double real && typeof(T) != typeof(double) && typeof(T) != typeof(float) ? Math.Truncate(real) : m_Data!;
        try
        {
            number = (T)Convert.ChangeType(exact, typeof(T), CultureInfo.InvariantCulture);
            return true;
        }
        catch (OverflowException)
        {
            return false;
        }
    }
}
