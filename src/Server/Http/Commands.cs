using Quillfern.Protocol.Http;

namespace Quillfern.Server.Http;

/// <summary>All commands by their paths, such as "poker/play-game". Letter case doesn't matter.</summary>
public sealed class Commands
{
    private readonly Dictionary<string, Command> m_All = new(StringComparer.OrdinalIgnoreCase);

    public Command this[string path] { set => m_All[path] = value; }

    public Command? Find(string path) => m_All.GetValueOrDefault(path);

    /// <summary>Adds a command whose request and result are records that the client uses as well.</summary>
    public void On<TRequest, TResult>(Func<CommandCall, TRequest, TResult> answer, bool isOpen = false, bool isLogIn = false)
        where TRequest : HttpRequest<TResult>, new() where TResult : HttpResult, new() =>
        m_All[new TRequest().Path] = new(call => Result.Of(answer(call, HttpRecord.Read<TRequest>(call.Body))), isOpen, isLogIn);
}
