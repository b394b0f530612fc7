using System.Collections;

namespace Quillfern.Protocol.Sockets;

/// <summary>A list of values, each with its own type.</summary>
public sealed class SocketArray : IReadOnlyList<SocketValue>
{
    private readonly List<SocketValue> m_Values = [];

    public int Count => m_Values.Count;
    public SocketValue this[int at] => m_Values[at];

    public void Add(SocketValue value) => m_Values.Add(value);

    public IEnumerator<SocketValue> GetEnumerator() => m_Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Returns an array with the value of each item, in order.</summary>
    public static SocketArray Of<T>(IEnumerable<T> items, Func<T, SocketValue> value)
    {
        var array = new SocketArray();
        foreach (var item in items) array.Add(value(item));
        return array;
    }
}
