using System.Net;
using System.Net.Sockets;

namespace Quillfern.Shared;

/// <summary>
/// Tells when nothing in this process works any more, and nothing is on its way from one of its sockets to another. Whatever only waits for
/// time to pass doesn't count.
/// </summary>
internal static class Stillness
{
    private static readonly byte[] m_Byte = new byte[1];
    private static readonly Socket m_Sender = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
    private static int m_Sent, m_Arrived;

    /// <summary>The number of the pool's finished work items at the last moment that was still.</summary>
    private static long m_Finished = -1;

    /// <summary>How many of the pool's threads are blocked all the time, such as those of the test runner. The calling thread doesn't count.</summary>
    private static int m_Blocked;

    static Stillness()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        m_Sender.Connect(listener.LocalEndpoint);
        _ = Receive(listener.AcceptSocket());
    }

    /// <summary>Called at the beginning of each test, before it has started anything.</summary>
    public static void Begin()
    {
        var least = Busy;
        // Work that the last test has left may still be ending. What goes on for longer is blocked.
        for (var looks = 0; least > m_Blocked && looks < 50; looks++)
        {
            Thread.Sleep(1);
            least = Math.Min(least, Busy);
        }
        m_Blocked = least;
    }

    /// <summary>Waits until everything is still, except the calling thread. Returns false if it became too late before that.</summary>
    /// <param name="isIdle">Whether the threads outside the thread pool have nothing to do.</param>
    public static bool Await(Func<bool> isIdle, Func<bool> isTooLate)
    {
        while (AwaitIdle(isIdle, isTooLate) is { } before)
        {
            // The system reports what has arrived in order. So when this byte has been received, everything sent before it has been, too.
            m_Sender.Send(m_Byte);
            m_Sent++;
            if (!Spin(static () => Volatile.Read(ref m_Arrived) == m_Sent, isTooLate) || AwaitIdle(isIdle, isTooLate) is not { } after) return false;
            m_Finished = after;
            // The pool has done nothing but receive the byte.
            if (after == before + 1) return true;
        }
        return false;
    }

    /// <summary>Whether nothing has worked since the last moment that was still. Whatever sends or receives something works on the pool.</summary>
    public static bool IsUndisturbed(Func<bool> isIdle) => isIdle() && IsPoolIdle && ThreadPool.CompletedWorkItemCount == m_Finished;

    /// <returns>The number of the pool's finished work items; null if it became too late first.</returns>
    private static long? AwaitIdle(Func<bool> isIdle, Func<bool> isTooLate)
    {
        var finished = 0L;
        return Spin(() =>
        {
            finished = ThreadPool.CompletedWorkItemCount;
            // Work may move from the pool to another thread after that one was asked. The pool has then finished something meanwhile.
            return isIdle() && IsPoolIdle && ThreadPool.CompletedWorkItemCount == finished;
        }, isTooLate) ? finished : null;
    }

    private static bool IsPoolIdle
    {
        get
        {
            var busy = Busy;
            m_Blocked = Math.Min(m_Blocked, busy);
            return busy == m_Blocked && ThreadPool.PendingWorkItemCount == 0;
        }
    }

    /// <summary>The number of the pool's threads that are working or blocked, without the calling thread.</summary>
    private static int Busy
    {
        get
        {
            ThreadPool.GetMaxThreads(out var most, out _);
            ThreadPool.GetAvailableThreads(out var available, out _);
            return most - available - (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0);
        }
    }

    /// <returns>False if it became too late first.</returns>
    private static bool Spin(Func<bool> isOver, Func<bool> isTooLate)
    {
        for (var spin = new SpinWait(); !isOver(); spin.SpinOnce(sleep1Threshold: -1))
            if (isTooLate()) return false;
        return true;
    }

    private static async Task Receive(Socket receiver)
    {
        var bytes = new byte[16];
        while (true) Interlocked.Add(ref m_Arrived, await receiver.ReceiveAsync(bytes).ConfigureAwait(false));
    }
}
