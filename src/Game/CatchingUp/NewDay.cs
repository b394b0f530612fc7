using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts;
using Quillfern.Game.Members;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.CatchingUp;

/// <summary>
/// Restarts the game when a new day has begun for the player, since the server sends much of what is new that day only at the log-in. A
/// log-in counts as a visit, so the restart waits until the player has moved the pointer on that day. So that it takes no press away from
/// them, it comes when they pause in the lobby, or when they return there from a table. The game also restarts when the clock has been set back
/// to a time before the log-in, since what was free then would now seem to lie ahead.
/// </summary>
public sealed class NewDay : PlayerManager<NewDay>, IUpdate
{
    /// <summary>Seconds by which the clock may be behind the time of the log-in without a restart.</summary>
    private const int MOST_BACK = 60;

    /// <summary>Seconds without a move of the pointer that count as a pause.</summary>
    private const float PAUSE = 10;

    /// <summary>A player who hasn't moved the pointer for this many seconds may be away.</summary>
    private const float LONGEST_PAUSE = 60;

    private readonly Busy m_Asking = new();

    /// <summary>The server second of the log-in. Null before it.</summary>
    private long? m_LoggedInAt;

    /// <summary>
    /// Whether the game can log in again without asking the player. Determined at the log-in, since that reads files, and letters ask for it
    /// in each frame while they wait for the new day.
    /// </summary>
    private bool m_CanLogIn;

    private long m_Moves;

    /// <summary>When the player last moved the pointer, in seconds of <see cref="GameTime.Real"/>.</summary>
    private double m_MovedAt;

    /// <summary>Whether the player has moved the pointer since the restart is due.</summary>
    private bool m_IsThere;

    /// <summary>
    /// Whether a new day has begun since the log-in, or the clock has been set back to a time before it. The game then restarts as soon as that
    /// disturbs nobody, if it can log in without asking.
    /// </summary>
    public bool IsDue => m_LoggedInAt is { } then && (PlayerDays.Since(then) > 0 || Now < then - MOST_BACK);

    /// <summary>Whether the player is in the lobby, and the game soon restarts there.</summary>
    public bool IsNext => IsDue && IsBetweenTables && m_CanLogIn;

    private static long Now => TimeManager.Instance.GetLongServerTimeSeconds();

    /// <summary>Whether the player is in the lobby and has no table that is still open.</summary>
    private static bool IsBetweenTables => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && !GamesController.Instance.IsPlaying;

    /// <summary>
    /// Whether a restart would interrupt nothing: the player is in the lobby, without an open popup, a table, a purchase, a request to the
    /// server, or a small game that goes on by itself, such as a series of dice rolls.
    /// </summary>
    private static bool IsQuiet =>
        IsBetweenTables && Attention.IsFreeFor(Unasked.LobbyReplacement) && !Stage.Current.Pointer.IsHeld && !GamesController.Instance.AwaitsChips
        && ApplicationManager.Instance is { PurchaseMode: false, Restarting: false } && !ExternalCommunicationManager.Instance.IsBusy
        && SideGame.All.Values.All(static game => game.Progress().IsEmpty);

    public void Update()
    {
        var (moves, now) = (Stage.Current.Pointer.Moves, Stage.Current.Time.Real);
        if (moves != m_Moves) (m_Moves, m_MovedAt, m_IsThere) = (moves, now, IsDue);
        var least = SceneLoadManager.Instance.IsLoadingScene ? 0 : PAUSE;
        if (m_IsThere && now - m_MovedAt is var pause && pause >= least && pause < LONGEST_PAUSE && !m_Asking.IsOn && IsQuiet && m_CanLogIn) Begin();
    }

    protected override void OnCreate() => Hear(GameEvents.OnLoginSuccessful, RecordLogIn);

    private void RecordLogIn()
    {
        m_LoggedInAt = Now;
        m_CanLogIn = LoginProvider.Last?.Type switch
        {
            LoginType.Guest => true,
            LoginType.Email => EmailAccountManager.StoredToken.Length > 0,
            _ => false,
        };
    }

    /// <summary>
    /// Restarts the game, but first sends a request to the server. If the player has meanwhile logged in on another device, the answer is
    /// an error and the game doesn't restart: a new log-in here would end the game on the other device.
    /// </summary>
    private async void Begin()
    {
        var reply = await m_Asking.During(static () => ExternalCommunicationManager.Instance.Ask(new CatchUp()));
        // Other servers don't have this request, and some answer it without a result. There, the log-in token is checked by the heartbeat alone.
        if (IsDestroyed || !(reply.IsUnknown || reply.Kind is ReplyKind.Result or ReplyKind.Empty) || !IsQuiet) return;
        Log.Info("A new day has begun, or the clock has been set back.");
        ApplicationManager.Instance.RestartGame();
    }
}
