using Quillfern.Engine;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Hosting;

namespace Quillfern.GameBase.Net;

/// <summary>Why the local server can't start.</summary>
/// <param name="Words">The server's own explanation, in English.</param>
public sealed record ServerTrouble(ServerEnd End, string Words);

/// <summary>
/// The server that this game's host runs on this machine. Other players can use it, too. The host starts it again when it ends, unless it
/// is too old for its data.
/// </summary>
public interface ILocalServer
{
    /// <summary>Null while the server runs, and until the host has tried in vain to start it.</summary>
    ServerTrouble? Trouble { get; }

    /// <summary>
    /// Id of the player who logged in last; 0 before the first log-in. When the game closes, the server plays this player's running hands
    /// to their end.
    /// </summary>
    long Player { get; set; }
}

/// <summary>
/// Shows the player why the local server can't start, and what they can do. As soon as the server runs, the game is loaded again.
/// </summary>
public sealed class LocalServerWatch(ILocalServer server, ConnectionBoxes boxes) : Component, IUpdate
{
    private ServerTrouble? m_ShownTrouble;

    public static ConnectionTrouble Explain(ServerTrouble trouble) => trouble.End switch
    {
        ServerEnd.DiskFull => new("SERVER_DISK_FULL") { TitleKey = "DISK_FULL" },
        ServerEnd.ReadOnly => new("SERVER_DISK_FAILS") { TitleKey = "DISK_FAILS", Reason = trouble.Words },
        ServerEnd.DataInUse => new("SERVER_DATA_IN_USE") { TitleKey = "SERVER_IN_USE" },
        ServerEnd.AddressInUse => new("SERVER_ADDRESS_IN_USE") { TitleKey = "SERVER_IN_USE" },
        ServerEnd.NewerData => new("SERVER_DATA_NEWER") { TitleKey = "SERVER_OLDER", IsFinal = true },
        _ => new("SERVER_FAILS") { TitleKey = "SOMETHING_WENT_WRONG_TITLE", Reason = trouble.Words },
    };

    protected override void OnCreate() => Hear(GameEvents.OnLoginSuccessful, () => server.Player = UserManager.Instance.Information.UserID);

    public void Update()
    {
        var trouble = server.Trouble;
        if (trouble?.End == m_ShownTrouble?.End)
        {
            boxes.KeepExplaining();
            return;
        }
        m_ShownTrouble = trouble;
        boxes.Explain(trouble is null ? null : Explain(trouble));
        // Requests that were sent while the server didn't run have been given up, so the game has to load again.
        if (trouble is null && ExternalCommunicationManager.Instance.IsOpen) ApplicationManager.Instance.RestartGame();
    }
}
