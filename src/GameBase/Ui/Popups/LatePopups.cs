using Quillfern.Engine;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// Marks popups that appear over a table even when it is the player's turn, because the player can't act before reading them. They also
/// stay on top.
/// </summary>
public interface IUrgentPopup;

/// <summary>
/// Holds back popups that would cover the player's buttons during their turn, such as news or late answers. Popups that the player has
/// requested since the turn began aren't held back. The others appear one by one after the player has acted or, if they leave the table, in
/// the lobby.
/// </summary>
internal sealed class LatePopups
{
    private readonly List<(Type Popup, object? Arguments, Action Show)> m_Waiting = [];
    private bool m_IsCalled;

    /// <summary>When the player's last turn began, or when they last uncovered their buttons, in seconds of <see cref="GameTime.Real"/>.</summary>
    public double CalledAt { get; private set; }

    private static double Now => Stage.Current.Time.Real;

    /// <summary>
    /// Called when the player's turn begins, and when they uncover their buttons during it. Popups that the player has requested before are
    /// then held back until the player has acted.
    /// </summary>
    public void Call() => CalledAt = Now;

    /// <summary>Shows the next popup once the player has acted. Called in each frame.</summary>
    public void Update(ITableOnScreen? table)
    {
        var isCalled = table is { WaitsForPlayer: true };
        if (isCalled && !m_IsCalled) Call();
        m_IsCalled = isCalled;
        if (m_Waiting.Count == 0 || !Attention.IsFreeFor(Unasked.LatePopup)) return;
        var show = m_Waiting[0].Show;
        m_Waiting.RemoveAt(0);
        show();
    }

    /// <summary>Holds the popup back if it is late. Returns false if the popup can be shown now.</summary>
    /// <param name="isCovered">Whether another popup already covers the player's buttons. The new popup may belong to that one.</param>
    public bool Keeps<TPopup>(ITableOnScreen? table, bool isCovered, object? arguments, Action show) where TPopup : BasePopup
    {
        if (table is not { WaitsForPlayer: true } || ComesAtOnce<TPopup>()) return false;
        if (Stage.Current.Pointer.AskedAt is { } asked ? asked > CalledAt : isCovered) return false;
        var isKnown = m_Waiting.Exists(waiting => waiting.Popup == typeof(TPopup) && Equals(waiting.Arguments, arguments));
        if (!isKnown) m_Waiting.Add((typeof(TPopup), arguments, show));
        return true;
    }

    public static bool ComesAtOnce<TPopup>() where TPopup : BasePopup => typeof(IUrgentPopup).IsAssignableFrom(typeof(TPopup));

    public void Remove<TPopup>() where TPopup : BasePopup => m_Waiting.RemoveAll(static waiting => waiting.Popup == typeof(TPopup));

    /// <summary>Drops everything except messages, since the game restarts and the player hasn't read them yet.</summary>
    public void KeepMessages() => m_Waiting.RemoveAll(static waiting => waiting.Popup != typeof(MessagePopup));

    public void Clear() => m_Waiting.Clear();
}
