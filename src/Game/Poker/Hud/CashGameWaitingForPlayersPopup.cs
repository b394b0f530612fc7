using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker.Hud;

public sealed record WaitingForPlayers(PokerGame Game) : IPopupArguments<CashGameWaitingForPlayersPopup>;

/// <summary>Shown to a player who sits alone at a table, until somebody joins.</summary>
public sealed class CashGameWaitingForPlayersPopup : BasePopup<WaitingForPlayers>
{
    private const int MOST_SEATS = 5;
    private const float STEP = 144;

    public override bool ShowsPurse => true;
    public override bool LeavesHud => true;

    /// <summary>
    /// Events after which the popup is redrawn. Its button for inviting friends depends on the connection to the social server.
    /// </summary>
    protected override IEnumerable<IEvent> Follows => [SocialLayerEvents.OnServerStatusChanged];

    protected override Node Build() => new PopupPanel(Text.Key("WAITING_FOR_PLAYERS"), Hide)
    {
        Size = new Vector2(940, 616),
        Y = -40,
        IsFromPembrik = true,
        Content =
        {
            Seats(),
            new Label(Text.Key("ONE_MORE_PLAYER"), TextLook.DarkBold, 34) { Y = 20, MaxWidth = 780 },
            new Label(Place, TextLook.Faint, 26) { Y = -28, MaxWidth = 780 },
            Answers(),
        },
    };

    protected override void OnHidden() => PopupEvents.OnHideWaitingForPlayersPopup.Raise();

    private Text Place => Text.Key(
        "TABLE_AND_BLINDS", ("TABLE", TableFacts.NameOf(Arguments.Game.Tournament)), ("BLINDS", TableFacts.Blinds(Arguments.Game.Tournament)));

    /// <summary>Makes a row with the player and the empty chairs, which hop now and then.</summary>
    private Row Seats()
    {
        var seats = new Row { Y = 148, Spacing = 16 };
        var count = Math.Min(MOST_SEATS, Arguments.Game.Table.Seats.Size);
        for (var i = 0; i < count; i++)
        {
            var seat = new Node { Size = new Vector2(STEP - 16, 140) };
            if (i == 0 && Arguments.Game.Table.Seats.User is { } user)
            {
                seat.Add(new Portrait(user.UserID, user.UserAvatarURL, 104));
                seat.Add(new Image("ui/avatar_frame", 140));
            }
            else
            {
                var chair = new Image("ui/avatar_waiting", 112);
                new Sequence().Append(chair.TweenY(12, 0.33f, Ease.OutSine)).Append(chair.TweenY(0, 0.33f, Ease.OutBack)).Interval(2)
                    .Of(chair).Delay(i * 0.1f).Forever();
                seat.Add(chair);
            }
            seats.Add(seat);
        }
        return seats;
    }

    private Row Answers()
    {
        var answers = new Row { Y = -164, Spacing = 32 };
        answers.Add(new Button("ui/btn_naked", Text.Key("LEAVE"), OnExitClicked, 38) { Name = "LeaveButton", Size = new Vector2(300, 116) });
        if (PopupEvents.OnInviteFriends.IsHeard && FriendStatus.HasRoom(Arguments.Game))
            answers.Add(new Button("ui/btn_orange", Text.Key("INVITE_FRIENDS"), static () => PopupEvents.OnInviteFriends.Raise(), 38)
            {
                Name = "InviteFriendsButton",
                Icon = "icons/invite",
                Size = new Vector2(474, 116),
            });
        return answers;
    }

    private void OnExitClicked()
    {
        Hide();
        Arguments.Game.RequestLeave();
    }
}
