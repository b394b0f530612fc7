using System.Buffers.Binary;

namespace Quillfern.Server.Storage;

/// <summary>
/// Repairs the pages of a database file that list its tables. Without these pages, nothing in the file can be found. They only change with
/// a new version of the server, so the pages of an older copy still fit.
/// </summary>
internal static class SchemaPages
{
    private const int FILE_HEADER = 100;
    private const int PAGE_SIZE_AT = 16;
    private const int PAGE_COUNT_AT = 28;
    private const byte INNER_PAGE = 5;

    /// <summary>Replaces the pages that list the tables of the damaged file by the same pages of the copy.</summary>
    public static void Mend(string damaged, string copy)
    {
        var from = File.ReadAllBytes(copy);
        using var to = File.OpenHandle(damaged, FileMode.Open, FileAccess.ReadWrite);
        var size = BinaryPrimitives.ReadUInt16BigEndian(from.AsSpan(PAGE_SIZE_AT));
        BinaryPrimitives.WriteInt32BigEndian(from.AsSpan(PAGE_COUNT_AT), (int)(RandomAccess.GetLength(to) / size));
        foreach (var page in Under(1)) RandomAccess.Write(to, from.AsSpan((page - 1) * size, size), (page - 1L) * size);

        IEnumerable<int> Under(int page)
        {
            yield return page;
            var start = (page - 1) * size;
            var header = start + (page == 1 ? FILE_HEADER : 0);
            if (from[header] != INNER_PAGE) yield break;
            // The header of an inner page contains the number of its last child page. The list after the header contains the positions of
            // the other numbers.
            var children = Enumerable.Range(0, BinaryPrimitives.ReadUInt16BigEndian(from.AsSpan(header + 3)))
                .Select(i => start + BinaryPrimitives.ReadUInt16BigEndian(from.AsSpan(header + 12 + 2 * i))).Append(header + 8);
            foreach (var child in children)
                foreach (var below in Under(BinaryPrimitives.ReadInt32BigEndian(from.AsSpan(child)))) yield return below;
        }
    }
}
