using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Lifecycle;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Login;
using Quillfern.Game.Members;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.CatchingUp;

/// <summary>
/// Much of what a day brings comes with its log-in. A game that stays open logs in anew when the player's day has turned: at his first move in a
/// quiet lobby, and never without him, since whoever logs in has come.
/// </summary>
public sealed class NewDay : PlayerManager<NewDay>, IUpdate
{
    private const string PLAYED_TODAY = "playedToday";

    private readonly Busy m_Asking = new();
    private DateTime? m_Day;
    private long m_Moves;
    private double m_BeganAt;
    private bool m_HasPlayed;

    /// <summary>The player's day has turned, and his next move brings all that is new.</summary>
    public bool IsDue => PlayerDays.Today > m_Day;

    /// <summary>
    /// Today he hasn't been at a table yet. Until then the free wheel and one more thing want something of him, and all else that does waits. What
    /// he has won, lost or been given is told at once.
    /// </summary>
    public bool IsMorning => !m_HasPlayed;

    /// <summary>Nothing is open, on its way or at stake.</summary>
    private static bool IsQuiet =>
        Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && PopupManager.Instance.IsQuiet && Stage.Current.Pointer.Held == 0
        && !GamesController.Instance.IsPlaying && !GamesController.Instance.AwaitsChips && !ApplicationManager.Instance.PurchaseMode
        && !ExternalCommunicationManager.Instance.IsBusy;

    /// <summary>Without a question to the player.</summary>
    private static bool CanLogIn => LoginProvider.Last?.Type switch
    {
        LoginType.Guest => true,
        LoginType.Email => EmailAccountManager.StoredToken.Length > 0,
        _ => false,
    };

    public void Update()
    {
        var moves = Stage.Current.Pointer.Moves;
        if (moves == m_Moves) return;
        m_Moves = moves;
        if (IsDue && !m_Asking.IsOn && IsQuiet && CanLogIn) Begin();
    }

    /// <summary>A letter that wants something of him, and that was there before he came, waits until he is back from a table.</summary>
    /// <param name="happened">In server milliseconds.</param>
    public bool CanWait(double happened) => happened < m_BeganAt && (IsMorning || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE);

    protected override void OnCreate()
    {
        Hear(GameEvents.OnLoginSuccessful, () => (m_Day, m_BeganAt) = (PlayerDays.Today, TimeManager.Instance.ServerTime));
        Hear(GameEvents.OnGameDataProcessed, () => m_HasPlayed = Cooldowns.CountToday(PLAYED_TODAY) > 0);
        Hear(GamesControllerEvents.OnGameStarted, RecordPlaying);
    }

    private void RecordPlaying(BaseGame game) => m_HasPlayed = m_HasPlayed || Cooldowns.TryTakeToday(PLAYED_TODAY, "1");

    /// <summary>
    /// Asks for something first: where the player is here from another device by now, this one is told so, and doesn't push him out by logging in.
    /// </summary>
    private async void Begin()
    {
        var reply = await m_Asking.During(static () => ExternalCommunicationManager.Instance.Ask(new CatchUp()));
        if (IsDestroyed || !reply.IsResult(out _) || !IsQuiet) return;
        Log.Info("A new day has begun.");
        ApplicationManager.Instance.RestartGame();
    }
}
