using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Social;
using Quillfern.Game.Tables;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Tests.Friends;

public sealed class FriendsTests : GameTest
{
    [Fact]
    public void A_friend_found_by_code_is_seen_where_he_plays_and_joined_there()
    {
        Begin();
        using var bo = new Neighbour(Server);
        var code = Neighbour.Finish(() => bo.Player.Ask("config/get-game-data")).Member("user").Text("referrerKey");
        Click("FriendsButton");
        Stage.Root.Find<TextField>().Single(field => field.Name == "CodeField").Value = code;
        Click("AddFriendButton");
        Until(() => PopupManager.Instance.IsPopupOpen<MessagePopup>(), "word of the request", 5);
        Assert.True(Shows(bo.Name));
        Click("OkButton");

        var request = bo.Ask(new GetNotifications()).Notifications.Single(static letter => letter.Type == Notice.FRIEND_REQUEST);
        Assert.True(bo.Ask(new AcceptRequest { Id = request.Id }).IsDone);
        Until(() => Shows("Online"), "the friend in the list", 3);
        Assert.Equal([User.UserID], bo.Ask(new GetFriendList()).FriendsList.Select(friend => (long)friend.UserId));

        var game = bo.Sit();
        Click("JoinFriendButton");
        Click("JoinTableButton");
        Until(() => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 20);
        Assert.Equal($"{game}", GamesController.Instance.Active!.GameId);
    }

    [Fact]
    public void Who_asks_stands_at_the_door_and_who_calls_keeps_a_seat()
    {
        Begin();
        using var bo = new Neighbour(Server);
        Assert.True(bo.Ask(new SendFriendRequest { Code = FriendsManager.Instance.ReferrerKey }).IsDone);
        Until(() => Shows("would like to be your friend"), "the letter", 3);
        PopupManager.Instance.Show(new FriendList(ShowsRequests: true));
        Click("AcceptRequestButton");
        Until(() => FriendsManager.Instance.IsFriend(bo.Id), "the friendship", 3);

        var game = bo.Sit();
        Neighbour.Finish(() => bo.Line.Ask(FriendEvents.GAME_INVITE, new GameInviteRequest { recipient = (int)User.UserID, gameId = $"{game}" }));
        Until(() => Shows($"{bo.Name} keeps you a seat"), "the call", 3);
        // Pembrik is still on his way.
        Wait(1);
        Click("AnswerButton");
        Until(() => PopupManager.Instance.IsPopupOpen<CashGameFriendInvitationPopup>(), "the chair", 3);
    }

    private void Begin()
    {
        StartGame();
        SignIn();
        Server.Switch("""{"switch":"bots","perTable":0}""");
        Until(() => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 10);
    }
}
