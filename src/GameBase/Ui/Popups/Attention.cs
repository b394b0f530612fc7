using Quillfern.Engine;
using Quillfern.Game.Core.Scenes;
using static Quillfern.Game.Ui.Situation;

namespace Quillfern.Game.Ui;

/// <summary>What appears without a press of the player.</summary>
public enum Unasked
{
    /// <summary>A popup that waits for the lobby.</summary>
    QueuedPopup,

    /// <summary>A popup that was held back during the player's turn.</summary>
    LatePopup,

    /// <summary>A banner over a table, for a new level or a new rank in the league.</summary>
    Celebration,

    /// <summary>A change of the lobby that the player should see, such as a lock that springs open.</summary>
    LobbyChange,

    /// <summary>A balloon at a button, a remark of Mr Halvestra, or a new button in the lobby, which he explains.</summary>
    Reminder,

    /// <summary>A note about a mission, or suggestions for the chat, at a table.</summary>
    TableNote,

    Letter,

    /// <summary>A letter that is already on the screen. It leaves when it may not stay.</summary>
    OpenLetter,

    /// <summary>An open letter at the upper edge of the lobby, where it covers nothing that the player may be reading.</summary>
    HangingLetter,

    /// <summary>A letter that soon becomes worthless, such as an invitation. It finds room beside popups, too.</summary>
    UrgentLetter,
}

/// <summary>What can keep something from appearing.</summary>
[Flags]
internal enum Situation
{
    None = 0,
    Loading = 1,
    Table = 2,
    Lesson = 4,
    Turn = 8,

    /// <summary>The player's turn in a tall window, where the buttons for fold, call and raise take the room for letters.</summary>
    TallTurn = 16,
    Showdown = 32,
    Popup = 64,

    /// <summary>Popups are about to appear in the lobby.</summary>
    Queue = 128,

    /// <summary>The player is reading a letter, a reminder or a note.</summary>
    Reading = 256,
}

/// <summary>Decides when something may appear that the player hasn't asked for.</summary>
public static class Attention
{
    /// <summary>The letter, reminder or note that has appeared last. While it is visible, others wait.</summary>
    public static Node? Latest { get; set; }

    /// <param name="self">The thing itself, if it is already on the screen.</param>
    public static bool IsFreeFor(Unasked thing, Node? self = null) => (Now(self) & WaitsFor(thing)) == None;

    private static Situation WaitsFor(Unasked thing) => thing switch
    {
        Unasked.QueuedPopup => Loading | Table | Popup,
        Unasked.LatePopup => Turn | Popup,
        Unasked.Celebration => Lesson | Turn | Showdown | Popup,
        Unasked.LobbyChange => Loading | Table | Popup | Queue,
        Unasked.Reminder => Loading | Lesson | Turn | Popup | Queue | Reading,
        Unasked.TableNote => Lesson | Turn | Popup | Reading,
        Unasked.Letter => Loading | Lesson | TallTurn | Showdown | Popup | Queue | Reading,
        Unasked.OpenLetter => TallTurn | Showdown | Popup | Reading,
        Unasked.HangingLetter => Popup,
        Unasked.UrgentLetter => Lesson | TallTurn | Showdown | Reading,
        _ => throw new ArgumentOutOfRangeException(nameof(thing)),
    };

    private static Situation Now(Node? self)
    {
        var popups = PopupManager.Instance;
        var now = None;
        if (popups.TopInSight is not null) now = Popup;
        // What lies under a popup isn't being read.
        else if (Latest != self && Latest is { IsDestroyed: false, IsActiveInTree: true }) now = Reading;
        if (popups.TableOnScreen is { } table)
        {
            now |= Table;
            if (table.IsTutorial) now |= Lesson;
            if (table.WaitsForPlayer) now |= WindowShape.IsTall ? Turn | TallTurn : Turn;
            if (table.IsShowdown) now |= Showdown;
        }
        // The scene of the tables is loaded a moment before its first table is on screen.
        else if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE || SceneLoadManager.Instance.IsLoadingScene) now |= Loading;
        else if (popups.HasQueue) now |= Queue;
        return now;
    }
}
