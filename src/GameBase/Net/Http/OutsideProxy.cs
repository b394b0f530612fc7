using System.Net;

namespace Quillfern.GameBase.Net.Http;

/// <summary>Uses the system's proxy, except for addresses on this machine, which a proxy can't reach.</summary>
public sealed class OutsideProxy : IWebProxy
{
    private readonly IWebProxy m_System = HttpClient.DefaultProxy;

    public ICredentials? Credentials { get => m_System.Credentials; set => m_System.Credentials = value; }

    public Uri? GetProxy(Uri destination) => destination.IsLoopback ? null : m_System.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || m_System.IsBypassed(host);
}
