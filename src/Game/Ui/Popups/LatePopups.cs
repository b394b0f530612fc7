using Quillfern.Engine;

namespace Quillfern.Game.Ui;

/// <summary>Comes over a table also when the player has to act there: without it he couldn't.</summary>
public interface IComesAtOnce;

/// <summary>
/// Popups that would lie over the player's answers though he hasn't asked for them since the table called him: an answer that took long, or news.
/// They come one by one when he has acted.
/// </summary>
internal sealed class LatePopups
{
    private readonly List<(Type Popup, object? Arguments, Action Show)> m_Waiting = [];
    private bool m_IsCalled;
    private double m_CalledAt;

    private static double Now => Stage.Current.Time.Real;

    /// <summary>Whatever the player has asked for until now is late.</summary>
    public void Call() => m_CalledAt = Now;

    /// <summary>Called in each frame.</summary>
    /// <param name="isFree">Nothing else is open.</param>
    public void Update(ITableOnScreen? table, bool isFree)
    {
        var isCalled = IsCalling(table);
        if (isCalled && !m_IsCalled) Call();
        m_IsCalled = isCalled;
        if (isCalled || !isFree || m_Waiting.Count == 0) return;
        var show = m_Waiting[0].Show;
        m_Waiting.RemoveAt(0);
        show();
    }

    /// <summary>Keeps a popup that comes late.</summary>
    /// <param name="isCovered">Something lies over the answers already, and this may belong to it.</param>
    public bool Keeps<TPopup>(ITableOnScreen? table, bool isCovered, object? arguments, Action show) where TPopup : BasePopup
    {
        if (!IsCalling(table) || ComesAtOnce<TPopup>()) return false;
        if (Stage.Current.Pointer.AskedAt is { } asked ? asked > m_CalledAt : isCovered) return false;
        var isKnown = m_Waiting.Exists(waiting => waiting.Popup == typeof(TPopup) && Equals(waiting.Arguments, arguments));
        if (!isKnown) m_Waiting.Add((typeof(TPopup), arguments, show));
        return true;
    }

    public static bool ComesAtOnce<TPopup>() where TPopup : BasePopup => typeof(IComesAtOnce).IsAssignableFrom(typeof(TPopup));

    public void Remove<TPopup>() where TPopup : BasePopup => m_Waiting.RemoveAll(static waiting => waiting.Popup == typeof(TPopup));

    public void Clear() => m_Waiting.Clear();

    /// <summary>In lessons nobody is in a hurry.</summary>
    private static bool IsCalling(ITableOnScreen? table) => table is { WaitsForPlayer: true, IsTutorial: false };
}
