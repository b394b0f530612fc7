using System.Net;
using System.Net.Sockets;

namespace Quillfern.Players;

/// <summary>
/// Tells when nothing in this process works any more, and nothing is on its way from one of its sockets to another. Whatever only waits for
/// time to pass doesn't count.
/// </summary>
internal static class Stillness
{
    private static readonly byte[] m_Byte = new byte[1];
    private static readonly Socket m_Sender = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
    private static int m_Sent, m_Arrived;

    /// <summary>The pool's finished work items at the last moment that was still.</summary>
    private static long m_Finished = -1;

    /// <summary>How many of the pool's threads are blocked all the time, such as the test's own and those of the test runner.</summary>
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
        m_Blocked = int.MaxValue;
        // Work that the last test has left may still be ending.
        for (var looks = 0; looks < 100; looks++)
        {
            m_Blocked = Math.Min(m_Blocked, Busy);
            Thread.Yield();
        }
    }

    /// <summary>Waits until everything is still, except the calling thread.</summary>
    /// <param name="isIdle">Whether the threads outside the thread pool have nothing to do.</param>
    public static void Await(Func<bool> isIdle, TimeSpan limit)
    {
        var latest = Environment.TickCount64 + (long)limit.TotalMilliseconds;
        while (true)
        {
            var before = AwaitIdle(isIdle, latest);
            // Whatever sends or receives something runs on the pool.
            if (before == m_Finished) return;
            // The system reports what has arrived in order. So when this byte has been received, everything sent before it has been, too.
            m_Sender.Send(m_Byte);
            m_Sent++;
            Spin(static () => Volatile.Read(ref m_Arrived) == m_Sent, latest);
            m_Finished = AwaitIdle(isIdle, latest);
            // The pool has only received the byte.
            if (m_Finished == before + 1) return;
        }
    }

    /// <returns>The number of the pool's finished work items.</returns>
    private static long AwaitIdle(Func<bool> isIdle, long latest)
    {
        var finished = 0L;
        Spin(() =>
        {
            finished = ThreadPool.CompletedWorkItemCount;
            // Work may have moved from the pool to another thread after that one was asked. The pool has then finished something meanwhile.
            return isIdle() && IsPoolIdle && ThreadPool.CompletedWorkItemCount == finished;
        }, latest);
        return finished;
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

    /// <summary>The number of the pool's threads that are working or blocked.</summary>
    private static int Busy
    {
        get
        {
            ThreadPool.GetMaxThreads(out var most, out _);
            ThreadPool.GetAvailableThreads(out var available, out _);
            return most - available;
        }
    }

    private static void Spin(Func<bool> isOver, long latest)
    {
        for (var spin = new SpinWait(); !isOver(); spin.SpinOnce(sleep1Threshold: -1))
            if (Environment.TickCount64 > latest) throw new TimeoutException($"The game and its server don't come to rest. busy {Busy} pending {ThreadPool.PendingWorkItemCount} pool {Thread.CurrentThread.IsThreadPoolThread} arrived {m_Arrived}/{m_Sent}");
    }

    private static async Task Receive(Socket receiver)
    {
        var bytes = new byte[16];
        while (true)
        {
            var count = await receiver.ReceiveAsync(bytes).ConfigureAwait(false);
            Interlocked.Add(ref m_Arrived, count);
        }
    }
}
