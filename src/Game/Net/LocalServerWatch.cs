using Quillfern.Engine;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Hosting;

namespace Quillfern.Game.Net;

/// <summary>Why the server doesn't start.</summary>
/// <param name="Words">The server's own.</param>
public sealed record ServerTrouble(ServerEnd End, string Words);

/// <summary>A server that the host runs for this game alone, and starts again and again.</summary>
public interface ILocalServer
{
    /// <summary>Null while the server runs, or is expected to.</summary>
    ServerTrouble? Trouble { get; }

    /// <summary>The number of who plays at this game, or has played last. It is he who closes it. 0 before the first log-in.</summary>
    long Player { get; set; }
}

/// <summary>Tells the player what keeps his server from starting and what to do about it. The game goes on as soon as that is done.</summary>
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
        if (trouble?.End == m_ShownTrouble?.End) return;
        m_ShownTrouble = trouble;
        boxes.Explain(trouble is null ? null : Explain(trouble));
        // What was asked for meanwhile has been given up.
        if (trouble is null && ExternalCommunicationManager.Instance.IsOpen) ApplicationManager.Instance.RestartGame();
    }
}
