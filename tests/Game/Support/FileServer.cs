using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Quillfern.Game.Tests.Support;

/// <summary>Serves files over plain HTTP, as any web site does, and counts the requests.</summary>
public sealed class FileServer : IDisposable
{
    private readonly HttpListener m_Listener = new();

    public FileServer()
    {
        using var free = new TcpListener(IPAddress.Loopback, 0);
        free.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/";
        free.Stop();
        m_Listener.Prefixes.Add(Address);
        m_Listener.Start();
        _ = Answer();
    }

    public string Address { get; }
    public Dictionary<string, byte[]> Files { get; } = [];
    public ConcurrentQueue<string> Asked { get; } = [];

    /// <summary>The compression that the files declare.</summary>
    public string Packing { get; set; } = "identity";

    public void Dispose() => m_Listener.Close();

    private async Task Answer()
    {
        try
        {
            while (true)
            {
                var context = await m_Listener.GetContextAsync();
                var name = context.Request.Url!.PathAndQuery[1..];
                Asked.Enqueue(name);
                context.Response.StatusCode = Files.ContainsKey(name) ? 200 : 404;
                context.Response.Headers["Content-Encoding"] = Packing;
                _ = Send(context.Response, Files.GetValueOrDefault(name) ?? []);
            }
        }
        catch (Exception fault) when (fault is HttpListenerException or ObjectDisposedException)
        {
            // The listener was closed at the end of the test.
        }
    }

    private static async Task Send(HttpListenerResponse response, byte[] content)
    {
        try
        {
            response.ContentLength64 = content.Length;
            await response.OutputStream.WriteAsync(content);
            response.Close();
        }
        catch (HttpListenerException)
        {
            // The client has read enough and closed the connection.
        }
    }
}
