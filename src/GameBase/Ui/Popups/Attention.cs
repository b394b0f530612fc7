using Quillfern.Engine;
using Quillfern.GameBase.Core.Scenes;
using static Quillfern.GameBase.Ui.Situation;

namespace Quillfern.GameBase.Ui;

/// <summary>What appears without a press of the player.</summary>
public enum Unasked
{
    /// <summary>A popup that waits for the lobby.</summary>
    QueuedPopup,

    /// <summary>A popup that was held back during the player's turn.</summary>
    LatePopup,

    /// <summary>Mr Halvestra's explanation of a popup that the player has just opened for the first time.</summary>
    Introduction,

    /// <summary>A banner over a table, for a new level or a new rank in the league.</summary>
    Celebration,

    /// <summary>A change of the lobby that the player should see, such as a lock that springs open.</summary>
    LobbyChange,

    /// <summary>A new lobby in place of this one. It may also come before the player sees this one.</summary>
    LobbyReplacement,

    /// <summary>A balloon at a button, a remark of Mr Halvestra, or a new button in the lobby, which he explains.</summary>
    Reminder,

    /// <summary>A note about a mission, or suggestions for the chat, at a table.</summary>
    TableNote,

    /// <summary>
    /// A note about a hunt in the lobby. It also appears above the board game and the games at the left edge, since they count for hunts.
    /// </summary>
    LobbyNote,

    Letter,

    /// <summary>A letter that is already on the screen. It leaves when it may not stay.</summary>
    OpenLetter,

    /// <summary>An open letter at the upper edge of the lobby, where it covers nothing that the player may be reading.</summary>
    HangingLetter,

    /// <summary>A letter that soon becomes worthless, such as an invitation. It finds room beside popups, too.</summary>
    UrgentLetter,
}

/// <summary>What can keep something from appearing. Stored as bytes, since lists of these then cost no memory when they are read.</summary>
internal enum Situation : byte
{
    /// <summary>
    /// A scene or a table is being opened. What belongs to it, such as a cup's waiting room, would replace what appears now.
    /// </summary>
    Loading,

    /// <summary>The same as <see cref="Loading"/>, but only until the scene is complete. It may still be hidden.</summary>
    Preparing,

    /// <summary>The player is leaving the table. What appears now would close with it, unread.</summary>
    Leaving,
    Table,
    Lesson,
    Turn,

    /// <summary>A running hand that the player can still win. What appears now would be open in their turn, or when they are all in.</summary>
    Hand,

    /// <summary>The player is choosing the amount of a raise or a bet in a window where the controls for it take the room for letters.</summary>
    TallAmount,
    Showdown,

    /// <summary>
    /// The player has no chips left at the table. They are all in or out of the cup, or they are about to be asked whether they buy in again.
    /// </summary>
    NoChips,

    /// <summary>The player has won a cup, whose result would cover what appears now.</summary>
    WonCup,
    Popup,

    /// <summary>
    /// A popup that doesn't belong to the table on screen. The table's own popups can stay open for minutes, such as a cup's waiting room.
    /// </summary>
    PopupOverTable,

    /// <summary>A popup in the middle of the screen, whose cross could lie where a note appears.</summary>
    Window,

    /// <summary>Popups are about to appear in the lobby.</summary>
    Queue,

    /// <summary>The player is reading a letter, a reminder or a note.</summary>
    Reading,

    /// <summary>An invitation or another letter that soon becomes worthless waits, too, and comes first.</summary>
    Urgency,
}

/// <summary>Decides when something may appear that the player hasn't asked for.</summary>
public static class Attention
{
    /// <summary>The letter, reminder, note or chat panel that has appeared last. While the player can read it, others wait.</summary>
    public static Node? Latest { get; set; }

    /// <summary>The node that waits to show an urgent letter. Null if there is none.</summary>
    public static Node? Urgent { private get; set; }

    /// <summary>Whether the player can read what lies below the popups. Some popups, such as banners over a table, darken nothing.</summary>
    internal static bool IsScreenLit => PopupManager.Instance.TopInSight is not { Dims: > 0 };

    /// <summary>
    /// Whether the player is reading a letter, a reminder or a note, other than <paramref name="self"/>. What is still open then has to
    /// close: while a popup darkened it, something else has taken its place.
    /// </summary>
    public static bool IsReadingOther(Node? self)
    {
        // A chat panel that has closed would keep its table in memory.
        if (Latest is { IsDestroyed: true }) Latest = null;
        return Latest is { IsActiveInTree: true } && Latest != self && IsScreenLit;
    }

    /// <param name="self">The thing itself, if it is already on the screen.</param>
    public static bool IsFreeFor(Unasked thing, Node? self = null)
    {
        foreach (var situation in WaitsFor(thing))
            if (IsNow(situation, self)) return false;
        return true;
    }

    private static ReadOnlySpan<Situation> WaitsFor(Unasked thing) => thing switch
    {
        Unasked.QueuedPopup => [Preparing, Table, Popup],
        Unasked.LatePopup => [Loading, Leaving, Turn, PopupOverTable],
        Unasked.Introduction => [Turn],
        Unasked.Celebration => [Leaving, Lesson, Turn, Hand, Showdown, NoChips, WonCup, Popup],
        Unasked.LobbyChange => [Loading, Table, Popup, Queue],
        Unasked.LobbyReplacement => [Table, Popup, Queue],
        Unasked.Reminder => [Loading, Lesson, Turn, NoChips, WonCup, Popup, Queue, Reading, Urgency],
        Unasked.TableNote => [Lesson, Turn, NoChips, Popup, Reading, Urgency],
        Unasked.LobbyNote => [Loading, Table, Window, Reading, Urgency],
        Unasked.Letter => [Loading, Lesson, Turn, Hand, Showdown, NoChips, WonCup, Popup, Queue, Reading],
        Unasked.OpenLetter => [TallAmount, Showdown, Popup, Reading],
        Unasked.HangingLetter => [Popup],
        Unasked.UrgentLetter => [Loading, Lesson, TallAmount, Showdown, Reading],
        _ => throw new ArgumentOutOfRangeException(nameof(thing)),
    };

    private static bool IsNow(Situation situation, Node? self)
    {
        var popups = PopupManager.Instance;
        var table = popups.TableOnScreen;
        return situation switch
        {
            // The scene of the tables is loaded a moment before its first table is on screen.
            Loading => table is null && SceneLoadManager.Instance.IsLoadingScene || IsNow(Preparing, self),
            Preparing => table is { IsReady: false }
                || table is null && (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE || SceneLoadManager.Instance.IsPreparingScene),
            Leaving => table is { IsLeaving: true },
            Table => table is not null,
            Lesson => table is { IsTutorial: true },
            Turn => table is { WaitsForPlayer: true },
            Hand => table is { IsPlayerInHand: true },
            TallAmount => WindowShape.IsTall && !WindowShape.HasRoomOverAmounts && table is { WaitsForPlayer: true, IsChoosingAmount: true },
            Showdown => table is { IsShowdown: true },
            NoChips => table is { HasChips: false },
            WonCup => table is { HasWonCup: true },
            Popup => popups.TopInSight is not null,
            PopupOverTable => popups.IsAPopupOpen,
            Window => popups.TopInSight is { Dims: > 0, HidesLobby: false },
            Queue => table is null && popups.HasQueue,
            Reading => IsReadingOther(self),
            Urgency => Urgent is { IsActiveInTree: true },
            _ => throw new ArgumentOutOfRangeException(nameof(situation)),
        };
    }
}
