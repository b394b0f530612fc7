using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net;
using Quillfern.GameBase.Tables;

namespace Quillfern.GameBase.Hud;

/// <summary>Shows how good the connection to the table is, unless it is perfect.</summary>
public sealed class ConnectionMeterHUD : Node
{
    private const float HIDE_AFTER = 0.5f;

    private readonly IReachability m_Reachability;
    private readonly Image m_Signal = new("icons/signal_good", 52) { Active = false };
    private TableEvents? m_Events;
    private float m_ResponseValue = 100;
    private float m_PrevResponseValue;
    private bool m_Offline;

    public ConnectionMeterHUD(IReachability reachability)
    {
        m_Reachability = reachability;
        Add(m_Signal);
    }

    protected override void OnEnable()
    {
        Hear(m_Reachability.StatusChanged, NetStatusChanged);
        NetStatusChanged(m_Reachability.Status);
        Hear(GamesControllerEvents.OnGameActivated, OnGameActivated);
        Hear(GamesControllerEvents.OnAllGameSessionsEnded, OnAllGameSessionsEnded);
        if (GamesController.Instance.Active is { } game) OnGameActivated(game);
    }

    protected override void OnDisable() => Subscribe(null);

    /// <summary>
    /// Whether the server is late with what it has announced. In lessons nothing is late, since the table waits while the player reads.
    /// </summary>
    private bool IsServerLate => m_Events is { IsServerLate: true } && GamesController.Instance.Active is not { Tournament.IsTutorial: true };

    private void NetStatusChanged(NetStatus status)
    {
        if (status == NetStatus.PendingVerification) return;
        m_Offline = status != NetStatus.NetVerified;
        UpdateImages();
    }

    /// <summary>Shows what is known about the table on the screen. How quickly its server answers is only known after the next report.</summary>
    private void OnGameActivated(BaseGame game)
    {
        Subscribe(game.Table.Events);
        m_ResponseValue = m_PrevResponseValue = 100;
        UpdateImages();
    }

    private void OnAllGameSessionsEnded()
    {
        Subscribe(null);
        OnSfsResponseTimeReport(0);
    }

    private void Subscribe(TableEvents? events)
    {
        if (m_Events is { } before)
        {
            before.OnSfResponseTimeReport.Remove(OnSfsResponseTimeReport);
            before.OnSmartfoxDelayed.Remove(OnSmartfoxDelayed);
        }
        m_Events = events;
        if (events is null) return;
        events.OnSfResponseTimeReport.Add(OnSfsResponseTimeReport);
        events.OnSmartfoxDelayed.Add(OnSmartfoxDelayed);
    }

    private void OnSmartfoxDelayed(bool isLate) => UpdateImages();

    /// <summary>Shows how quickly the table's server answers.</summary>
    /// <param name="lag">How slow the server is, from 0 for fast to 1 for very slow.</param>
    public void OnSfsResponseTimeReport(float lag)
    {
        m_ResponseValue = MathF.Round((1 - lag) * 100);
        if (m_Offline || IsServerLate) return;
        UpdateImages();
        m_PrevResponseValue = m_ResponseValue;
    }

    private void UpdateImages()
    {
        StopRoutines();
        var picture = (m_Offline, IsServerLate, m_ResponseValue) switch
        {
            (true, _, _) or (_, false, < 25) => "icons/signal_none",
            (_, true, _) or (_, _, < 50) => "icons/signal_bad",
            (_, _, < 75) => "icons/signal_fair",
            _ => "icons/signal_good",
        };
        m_Signal.Show(picture);
        var isPerfect = picture == "icons/signal_good" && m_ResponseValue >= 100;
        // When the connection has recovered, the good signal stays visible for a moment.
        if (isPerfect && m_Signal.Active && m_ResponseValue > m_PrevResponseValue) Run(HideSoon());
        else m_Signal.Active = !isPerfect;
    }

    private IEnumerator HideSoon()
    {
        yield return new Seconds(HIDE_AFTER);
        m_Signal.Active = false;
    }
}
