/*
 * Appends a value to the output in the format that ValueReader reads. Value writes the type byte
 * and then the content; arrays and objects lead back to Value for each element or member. Counts
 * always go out before what they count. Bytes are appended as the value is walked, so if a
 * SocketDataException is thrown midway, those already written stay in the output.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Quillfern.Protocol.Sockets;

/// <summary>Writes the body of a frame.</summary>
internal sealed class ValueWriter(ArrayBufferWriter<byte> output)
{
    public void Value(SocketValue value)
    {
        // A text chooses its own type byte, which depends on its length in UTF-8, so it must
        // branch off before the type is written.
        if (value.Type == WireType.Text)
        {
            TextValue(value.Get<string>());
            return;
        }
        Byte((byte)value.Type);
        switch (value.Type)
        {
            case WireType.Null: break;
            case WireType.Bool: Bool(value.Get<bool>()); break;
            case WireType.Byte: Byte((byte)value.Get<sbyte>()); break;
            case WireType.Short: Short(value.Get<short>()); break;
            case WireType.Int: Int(value.Get<int>()); break;
            case WireType.Long: Long(value.Get<long>()); break;
            case WireType.Float: Float(value.Get<float>()); break;
            case WireType.Double: Double(value.Get<double>()); break;
            case WireType.Bools: Many(value.Get<bool[]>(), Bool); break;
            case WireType.Bytes: Bytes(value.Get<byte[]>()); break;
            case WireType.Shorts: Many(value.Get<short[]>(), Short); break;
            case WireType.Ints: Many(value.Get<int[]>(), Int); break;
            case WireType.Longs: Many(value.Get<long[]>(), Long); break;
            case WireType.Floats: Many(value.Get<float[]>(), Float); break;
            case WireType.Doubles: Many(value.Get<double[]>(), Double); break;
            case WireType.Texts: Many(value.Get<string[]>(), Text); break;
            case WireType.Array: Many(value.Get<SocketArray>(), Value); break;
            case WireType.Object: Object(value.Get<SocketObject>()); break;
            default: throw new SocketDataException($"{value.Type} can't be sent.");
        }
    }

    private void Object(SocketObject value)
    {
        Count(value.Count);
        foreach (var (key, member) in value)
        {
            Text(key);
            Value(member);
        }
    }

    /// <summary>
    /// The delegate decides the format of the elements: Value puts a type byte before each, while
    /// the others write them bare.
    /// </summary>
    private void Many<T>(IReadOnlyCollection<T> items, Action<T> write)
    {
        Count(items.Count);
        foreach (var item in items) write(item);
    }

    private void TextValue(string value)
    {
        var bytes = Encoding.UTF8.GetBytes(value);
        // The limit applies to bytes, not characters: 65,535 bytes are still a Text, 65,536 a
        // LongText. 40,000 letters of two bytes each are a LongText, too.
        var isLong = bytes.Length > ushort.MaxValue;
        Byte((byte)(isLong ? WireType.LongText : WireType.Text));
        if (isLong) Int(bytes.Length);
        else Count(bytes.Length);
        output.Write(bytes);
    }

    /// <summary>
    /// Writes a key or an element of Texts. There is no type byte that could announce a long form,
    /// so Count throws above 65,535 bytes.
    /// </summary>
    private void Text(string value)
    {
        var bytes = Encoding.UTF8.GetBytes(value);
        Count(bytes.Length);
        output.Write(bytes);
    }

    private void Bytes(byte[] value)
    {
        Int(value.Length);
        output.Write(value);
    }

    private void Count(int count)
    {
        // This must come before the cast, which would keep only the low 16 bits and turn 65,537
        // into 1.
        if (count > ushort.MaxValue) throw new SocketDataException($"{count} are more than can be sent at once.");
        BinaryPrimitives.WriteUInt16BigEndian(Next(2), (ushort)count);
    }

    /// <summary>
    /// Reserves the next bytes and counts them as written at once. The caller must fill the span
    /// before anything else is written, since the buffer may then move to a larger array. GetSpan
    /// may return more than was asked for, hence the slice.
    /// </summary>
    private Span<byte> Next(int size)
    {
        var span = output.GetSpan(size)[..size];
        output.Advance(size);
        return span;
    }

    private void Byte(byte value) => Next(1)[0] = value;
    private void Bool(bool value) => Byte(value ? (byte)1 : (byte)0);
    private void Short(short value) => BinaryPrimitives.WriteInt16BigEndian(Next(2), value);
    private void Int(int value) => BinaryPrimitives.WriteInt32BigEndian(Next(4), value);
    private void Long(long value) => BinaryPrimitives.WriteInt64BigEndian(Next(8), value);
    private void Float(float value) => BinaryPrimitives.WriteSingleBigEndian(Next(4), value);
    private void Double(double value) => BinaryPrimitives.WriteDoubleBigEndian(Next(8), value);
}
