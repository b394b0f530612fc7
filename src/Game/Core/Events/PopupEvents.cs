using Quillfern.Game.Ui;

namespace Quillfern.Game.Core.Events;

public static class PopupEvents
{
    public static Action<BasePopup>? OnPopupOpened;
    public static Action<BasePopup>? OnPopupClosed;

    /// <summary>After a popup has closed, or a table with its popups has come on screen: the top one, null when none is left.</summary>
    public static Action<BasePopup?>? OnCurrentOpenPopupUpdated;
    public static Action? OnAllFullScreenPopupsClosed;

    /// <summary>A banner shows a reward, and things may fly from it to the counter.</summary>
    public static Action<Reward>? OnRewardShown;

    /// <summary>The player would like to have company at the table on the screen.</summary>
    public static Action? OnInviteFriends;

    /// <summary>The waiting room has closed, and with it the question whether to leave it.</summary>
    public static Action? OnHideWaitingForPlayersPopup;
}
