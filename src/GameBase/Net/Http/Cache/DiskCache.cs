using System.Security.Cryptography;
using System.Text;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.GameBase.Net.Http.Cache;

/// <summary>
/// Keeps downloaded files by their addresses. Usable from any thread. An entry that can't be read or written counts as missing. File names
/// are digests of the addresses, so no address can choose where its file is written.
/// </summary>
public sealed class DiskCache(string folder, TimeProvider time)
{
    private static readonly EnumerationOptions m_WhatCanBeRead = new() { IgnoreInaccessible = true };

    private readonly SpareFolder m_Folder = new(folder);

    public int Count => Entries().Count();
    public long Bytes => Entries().Sum(static entry => entry.Length);

    public byte[]? Read(string address)
    {
        try
        {
            return File.ReadAllBytes(m_Folder.PathOf(NameOf(address)));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Write(string address, byte[] content) => Guard(() =>
    {
        if (m_Folder.TryWrite(NameOf(address), content))
            File.SetLastWriteTimeUtc(m_Folder.PathOf(NameOf(address)), time.GetUtcNow().UtcDateTime);
    });

    public void Clear() => Drop(Entries());

    /// <summary>
    /// Deletes files above the given age. If the cache is still larger than <paramref name="bytes"/>, deletes the oldest files, too.
    /// </summary>
    public void Maintain(TimeSpan age, long bytes)
    {
        var oldest = time.GetUtcNow().UtcDateTime - age;
        Drop(Entries().Where(entry => entry.LastWriteTimeUtc < oldest));
        var left = Bytes;
        Drop(Entries().OrderBy(static entry => entry.LastWriteTimeUtc).TakeWhile(entry =>
        {
            var isTooMuch = left > bytes;
            left -= entry.Length;
            return isTooMuch;
        }));
    }

    private static string NameOf(string address) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address)));

    private IEnumerable<FileInfo> Entries() => Directory.Exists(folder) ? new DirectoryInfo(folder).EnumerateFiles("*", m_WhatCanBeRead) : [];

    private static void Drop(IEnumerable<FileInfo> entries)
    {
        foreach (var entry in entries.ToArray()) Guard(entry.Delete);
    }

    private static void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The cache of downloaded files has failed: {fault.Message}");
        }
    }
}
