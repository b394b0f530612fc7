using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Friends;

/// <summary>The button that leads to the player's friends, in the lobby, at tables and in places that cover the lobby's button.</summary>
public static class FriendsButton
{
    public static RoundHUDButton Make() => new("icons/friends", static () => PopupManager.Instance.Show(new FriendList()))
    {
        Name = "FriendsButton",
        Place = HudPlace.Friends,
        With = { new FriendsCaller() },
    };
}
