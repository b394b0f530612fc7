using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;

namespace Quillfern.GameBase.Ui;

/// <summary>Shows the player the state of the connection to the server in popups, and closes them when the state changes.</summary>
public sealed class ConnectionBoxes : IConnectionBoxes
{
    private bool m_IsTrying;
    private bool m_OffersRestart;
    private ConnectionTrouble? m_Cause;

    public bool IsAtTable => PopupManager.Instance.TableOnScreen is not null;

    /// <summary>
    /// Shows the known cause of a connection problem until it is cleared with null. Until then, the methods of
    /// <see cref="IConnectionBoxes"/> neither close it nor show anything else.
    /// </summary>
    public void Explain(ConnectionTrouble? trouble)
    {
        m_Cause = null;
        Clear();
        m_Cause = trouble;
        KeepExplaining();
    }

    /// <summary>Shows the known cause again if its popup was closed, as by a restart of the game.</summary>
    public void KeepExplaining()
    {
        if (m_Cause is not null && !PopupManager.Instance.IsPopupOpen<ConnectionPopup>()) PopupManager.Instance.Show(m_Cause);
    }

    public void ShowProblem(string messageKey)
    {
        if (m_Cause is not null || PopupManager.Instance.IsPopupOpen<ConnectionPopup>()) return;
        m_IsTrying = true;
        PopupManager.Instance.Show(new ConnectionTrouble(messageKey));
    }

    public void HideProblem()
    {
        if (m_IsTrying) Clear();
    }

    public void ShowReconnected()
    {
        var hasGivenUp = m_OffersRestart;
        if (m_IsTrying || m_OffersRestart) Clear();
        if (hasGivenUp && LoadManager.Instance.IsLoading) ApplicationManager.Instance.RestartGame();
    }

    public void ShowRestart(string messageKey)
    {
        if (m_Cause is not null) return;
        (m_IsTrying, m_OffersRestart) = (false, true);
        PopupManager.Instance.Show(new ConnectionTrouble(messageKey, ApplicationManager.Instance.RestartGame));
    }

    public void Clear()
    {
        if (m_Cause is not null) return;
        m_IsTrying = m_OffersRestart = false;
        PopupManager.Instance.Hide<ConnectionPopup>();
    }

    public void ShowReconnecting()
    {
        if (m_Cause is null) PopupManager.Instance.Show<ReconnectingPopup>();
    }

    public void HideReconnecting() => PopupManager.Instance.Hide<ReconnectingPopup>();
}

/// <summary>
/// A problem with the connection, as the popup describes it. If <paramref name="Restart"/> is null, the popup shows a spinner instead of a
/// button, since the game keeps trying to connect, unless <see cref="IsFinal"/> is set.
/// </summary>
public sealed record ConnectionTrouble(string MessageKey, Action? Restart = null) : IPopupArguments<ConnectionPopup>
{
    public string TitleKey { get; init; } = "CONNECTION_ISSUES";

    /// <summary>The system's description of the cause. It replaces the word REASON in messages that contain this word.</summary>
    public string Reason { get; init; } = "";

    /// <summary>Whether the problem can't be solved while the game is open. The popup then has a button that quits the game.</summary>
    public bool IsFinal { get; init; }

    /// <summary>Creates the message for a game that fails to start.</summary>
    public static ConnectionTrouble OfStart(Exception fault, Action restart) =>
        new("START_FAILS", restart) { TitleKey = "SOMETHING_WENT_WRONG_TITLE", Reason = fault.Message };
}

public sealed class ConnectionPopup : BasePopup<ConnectionTrouble>, IUrgentPopup
{
    /// <summary>The colour of spinners on paper.</summary>
    internal static readonly Colour Ember = "#E0802E";

    public override bool DontHideOnQuit => true;
    public override bool CloseOnSceneSwitch => false;

    /// <summary>Whether the server may run in another player's game. The server then closes when that player quits.</summary>
    internal static bool HasOtherHost => ApplicationManager.Instance.Config is { IsHost: false, EnvironmentType: EnvironmentType.Local };

    protected override Node Build() => new PopupPanel(Text.Key(Arguments.TitleKey))
    {
        Size = new Vector2(940, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(80, 76, 80, 54),
                Spacing = 40,
                Content =
                {
                    new Column
                    {
                        Content =
                        {
                            new Image(Arguments is { Restart: null, IsFinal: false } ? "states/line_mending" : "states/line_down", 768),
                            new Label(Text.Key(Arguments.MessageKey, ("REASON", Arguments.Reason)), TextLook.Read, 28)
                            { Name = "Message", Size = new Vector2(780, 0), Wraps = true, LineHeight = 1.45f },
                            new Label(Text.Key("HOST_MAY_HAVE_QUIT"), TextLook.Read, 28) { Size = new Vector2(780, 0), Wraps = true, Active = HasOtherHost },
                        },
                    },
                    Foot,
                },
            },
        },
    };

    private Node Foot => Arguments switch
    {
        { IsFinal: true } =>
            new Button("ui/btn_red", Text.Key("QUIT"), ApplicationManager.Instance.QuitGame, 46) { Name = "QuitButton", Size = new Vector2(420, 120) },
        { Restart: null } => new Loader(88) { Tint = Ember },
        _ => new Button("ui/btn_orange", Text.Key("RESTART"), RestartClicked, 46) { Name = "RestartButton", Size = new Vector2(420, 120) },
    };

    private void RestartClicked()
    {
        Hide();
        Arguments.Restart?.Invoke();
    }
}

/// <summary>Shown when the server hasn't answered for a while and the game is checking the connection.</summary>
public sealed class ReconnectingPopup : BasePopup, IUrgentPopup
{
    /// <summary>At a table, an open question whether to leave stays above this popup.</summary>
    public override bool StaysOnTop => Parent is not PokerPopupManager;

    /// <summary>Seconds after which the popup says that the host may have closed the game.</summary>
    private const float HOST_NAMED_AFTER = 10;

    private Node? m_Host;

    public override bool DontHideOnQuit => true;
    public override bool CloseOnSceneSwitch => false;

    protected override void OnAppeared()
    {
        if (ConnectionPopup.HasOtherHost) this.DelayedAction(() => m_Host?.Active = true, HOST_NAMED_AFTER);
    }

    protected override Node Build() => new PopupPanel(Text.Key("ONE_MOMENT"))
    {
        Size = new Vector2(900, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(64, 76, 64, 72),
                Spacing = 24,
                Content =
                {
                    new Image("states/line_mending", 720),
                    new Row
                    {
                        Spacing = 20,
                        Content = { new Loader(64) { Tint = ConnectionPopup.Ember }, new Label(Text.Key("RE_ESTABLISHING_CONNECTION"), TextLook.DarkBold, 34) },
                    },
                    new Label(Text.Key("SEAT_IS_KEPT_FOR_NOW"), TextLook.Faint, 26) { Active = PopupManager.Instance.TableOnScreen is { IsTutorial: false } },
                    (m_Host = new Label(Text.Key("HOST_MAY_HAVE_QUIT"), TextLook.Read, 28) { Active = false }),
                },
            },
        },
    };
}
