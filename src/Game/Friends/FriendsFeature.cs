using Quillfern.Engine.Gallery;
using Quillfern.Game.Notices;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Friends;

/// <summary>The player's friends: who is online, who wants to be a friend, and invitations to each other's tables.</summary>
public sealed class FriendsFeature : Feature
{
    public override void Begin()
    {
        FriendLetters.AddTo(ServerNotices.Instance);
        _ = FriendsManager.Instance;
        _ = GameInvites.Instance;
        Destinations.Add("show_friends", static () => PopupManager.Instance.Show(new FriendList()));
    }

    public override IEnumerable<BaseHUDButton> InLobby => [FriendsButton.Make()];

    public override IEnumerable<BaseHUDButton> AtTables => [FriendsButton.Make()];

    public override bool HearsOf(int userId) => SocialLayerManager.Instance.Buddies.Find($"{userId}") is not null;

    public override ErrorBox? WordsFor(ErrorMessageObject error) => error.MessageCode switch
    {
        602 => new("FRIEND_REQUEST_FAILED", "FRIEND_REQUEST_ALREADY_SENT"),
        603 => new("FRIEND_REQUEST_FAILED", "FRIEND_REQUEST_MAX_FRIENDS"),
        604 => new("FRIEND_REQUEST_FAILED", "FRIEND_REQUEST_ALREADY_FRIENDS", Close: static () => _ = FriendsManager.Instance.UpdateFriendList()),
        _ => null,
    };

    public override IReadOnlyList<Exhibit> Exhibits => FriendsExhibits.All;
}
