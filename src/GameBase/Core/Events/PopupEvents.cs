using Quillfern.Engine;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Events;

public static class PopupEvents
{
    public static readonly Event<BasePopup> OnPopupOpened = new();
    public static readonly Event<BasePopup> OnPopupClosed = new();

    /// <summary>
    /// Raised after a popup has closed, or when hidden popups have become visible again. The value is the topmost open popup of the same
    /// manager. Null if it has none, or if only popups have become visible again that darken nothing.
    /// </summary>
    public static readonly Event<BasePopup?> OnCurrentOpenPopupUpdated = new();
    public static readonly Event OnAllFullScreenPopupsClosed = new();

    /// <summary>Raised when a reward has been shown or taken, so that parts of it can fly to the counter.</summary>
    public static readonly Event<Reward> OnRewardShown = new();

    /// <summary>Raised when the player wants to invite friends to the table on screen.</summary>
    public static readonly Event OnInviteFriends = new();

    /// <summary>
    /// Raised when the waiting room of a table has closed. The question whether to leave the waiting room then closes, too.
    /// </summary>
    public static readonly Event OnHideWaitingForPlayersPopup = new();

    /// <summary>
    /// Raised when a table closes, and when there is a change in what the player would lose by leaving their tables, or in how many chips
    /// they have won there.
    /// </summary>
    public static readonly Event OnLeavingCostChanged = new();
}
