/*
 * Checks that memory freed at the end of a frame stays with the process, so that the next frame
 * needn't ask the system for it. The test switches trimming off, uses and frees the same amount
 * several times, and compares this thread's count of page faults.
 */
using System.Runtime.InteropServices;
using Quillfern.Desktop.Hosting;

namespace Quillfern.Desktop.Tests.Hosting;

public sealed class SystemMemoryTests
{
    private const int PIECE = 64 << 10, PIECES = 100;

    [Fact]
    public void Memory_that_one_frame_has_used_is_kept_for_the_next()
    {
        if (!OperatingSystem.IsLinux()) return;
        SystemMemory.DisableTrimming();
        UseForFrame();
        var before = PagesAskedFor;
        for (var frame = 0; frame < 10; frame++) UseForFrame();
        // With pages of 4 KiB, a frame touches 100 * 16 = 1,600 of them, and ten frames 16,000. At
        // most 100 may come from the system anew.
        Assert.InRange(PagesAskedFor - before, 0, PIECES);
    }

    /// <summary>The number of times that this thread has touched memory which the system first had to provide.</summary>
    private static long PagesAskedFor => long.Parse(File.ReadAllText("/proc/thread-self/stat").Split(") ")[1].Split(' ')[7]);

    private static unsafe void UseForFrame()
    {
        var pieces = new nint[PIECES];
        for (var i = 0; i < PIECES; i++)
        {
            pieces[i] = (nint)NativeMemory.Alloc(PIECE);
            // Allocating alone needn't provide any pages; writing to them does.
            new Span<byte>((void*)pieces[i], PIECE).Fill(1);
        }
        foreach (var piece in pieces) NativeMemory.Free((void*)piece);
    }
}
