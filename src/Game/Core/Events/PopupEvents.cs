using Quillfern.Engine;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Core.Events;

public static class PopupEvents
{
    public static readonly Event<BasePopup> OnPopupOpened = new();
    public static readonly Event<BasePopup> OnPopupClosed = new();

    /// <summary>After a popup has closed, or a table with its popups has come on screen: the top one, null when none is left.</summary>
    public static readonly Event<BasePopup?> OnCurrentOpenPopupUpdated = new();
    public static readonly Event OnAllFullScreenPopupsClosed = new();

    /// <summary>A banner shows a reward, and things may fly from it to the counter.</summary>
    public static readonly Event<Reward> OnRewardShown = new();

    /// <summary>The player would like to have company at the table on the screen.</summary>
    public static readonly Event OnInviteFriends = new();

    /// <summary>The waiting room has closed, and with it the question whether to leave it.</summary>
    public static readonly Event OnHideWaitingForPlayersPopup = new();
}
