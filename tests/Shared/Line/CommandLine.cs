using System.Collections.Concurrent;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using System.Text.RegularExpressions;
using System.Web;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.Shared.Line;

/// <summary>A command that the game has posted, with the times at which the relay received and answered it.</summary>
public sealed class Posted(string path, string data, DateTimeOffset sent)
{
    public string Path => path;

    /// <summary>The request as JSON.</summary>
    public string Data => data;
    public DateTimeOffset Sent => sent;
    public DateTimeOffset Answered { get; set; } = DateTimeOffset.MaxValue;
}

/// <summary>
/// The half of the relay that carries commands. Each answer closes its connection, so the next command is subject to the present fault.
/// </summary>
internal sealed class CommandLine : IDisposable
{
    private static readonly TimeSpan m_Delay = TimeSpan.FromSeconds(2);

    private readonly HttpClient m_Server;
    private readonly Uri m_Base;
    private readonly string m_Own;
    private readonly X509Certificate2 m_Certificate;
    private readonly Weather m_Weather;
    private readonly TimeProvider m_Time;

    public CommandLine(BaseConfig server, string own, X509Certificate2 certificate, Weather weather, TimeProvider time)
    {
        (m_Base, m_Own, m_Certificate, m_Weather, m_Time) = (new Uri(new Uri(server.ApiUrl), "/"), own, certificate, weather, time);
        var known = X509CertificateLoader.LoadCertificateFromFile(server.ServerCertificate!);
        m_Server = new HttpClient(new SocketsHttpHandler
        {
            SslOptions = { RemoteCertificateValidationCallback = (_, met, _, _) => met?.GetCertHashString() == known.GetCertHashString() },
        });
    }

    public ConcurrentQueue<Posted> Posts { get; } = [];

    public async Task Serve(TcpClient guest)
    {
        await using var line = new SslStream(guest.GetStream());
        await line.AuthenticateAsServerAsync(m_Certificate);
        var (method, target, body) = await Read(line);
        var posted = new Posted(target.Split('?')[0], HttpUtility.ParseQueryString(body)["data"] ?? "", m_Time.GetUtcNow());
        if (method == "POST") Posts.Enqueue(posted);
        var fault = m_Weather.Fault;
        if (fault == Fault.Repeats) await Ask(method, target, body);
        var answer = fault == Fault.Status500 ? (500, "") : await Ask(method, target, body);
        if (fault == Fault.Delay) await Task.Delay(m_Delay, m_Time);
        if (fault == Fault.Silence) await m_Weather.Over;
        posted.Answered = m_Time.GetUtcNow();
        await Answer(guest, line, answer, fault);
    }

    public void Dispose() => m_Server.Dispose();

    private static async Task<(string Method, string Target, string Body)> Read(SslStream line)
    {
        using var reader = new StreamReader(line, Encoding.ASCII, leaveOpen: true);
        var first = (await reader.ReadLineAsync() ?? throw new IOException("Nothing was asked.")).Split(' ');
        var length = 0;
        while (await reader.ReadLineAsync() is { Length: > 0 } header)
            if (header.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase)) length = int.Parse(header.AsSpan(15));
        var body = new char[length];
        if (length > 0) await reader.ReadBlockAsync(body);
        return (first[0], first[1], new string(body));
    }

    /// <summary>
    /// Returns the server's answer. Addresses in it are replaced by the relay's own, except those of pages, which use another connection.
    /// </summary>
    private async Task<(int Status, string Text)> Ask(string method, string target, string body)
    {
        using var request = new HttpRequestMessage(new HttpMethod(method), new Uri(m_Base, target));
        if (method == "POST") request.Content = new StringContent(body, Encoding.UTF8, "application/x-www-form-urlencoded");
        using var response = await m_Server.SendAsync(request);
        return ((int)response.StatusCode, Regex.Replace(await response.Content.ReadAsStringAsync(), $@"(?<!http:[\\/]+){Regex.Escape(m_Base.Host)}", m_Own));
    }

    private static async Task Answer(TcpClient guest, SslStream line, (int Status, string Text) answer, Fault fault)
    {
        var body = Encoding.UTF8.GetBytes(answer.Text.StartsWith('{') ? Spoil.Json(answer.Text, fault) : answer.Text);
        var size = fault == Fault.WrongSize ? body.Length + 7 : body.Length;
        var head = $"HTTP/1.1 {answer.Status} Said\r\nContent-Type: text/plain; charset=utf-8\r\nContent-Length: {size}\r\nConnection: close\r\n\r\n";
        byte[] bytes = [.. Encoding.ASCII.GetBytes(head), .. body];
        if (fault == Fault.Drops)
        {
            for (var i = 0; i < bytes.Length; i++) await line.WriteAsync(bytes.AsMemory(i, 1));
        }
        else if (fault == Fault.Cut)
        {
            await line.WriteAsync(bytes.AsMemory(0, bytes.Length / 2));
            guest.Client.Close(0);
            return;
        }
        else
        {
            await line.WriteAsync(bytes);
        }
        await line.ShutdownAsync();
    }
}
