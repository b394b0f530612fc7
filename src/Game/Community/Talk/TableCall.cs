using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.Game.Friends;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Community;

/// <summary>
/// A member's invitation to their table. For the other members, a button leads there for a minute; after that, only the text remains.
/// </summary>
internal sealed class TableCall : Node
{
    private const float WIDTH = 880;

    private readonly Message m_Call;

    public TableCall(Message call)
    {
        m_Call = call;
        Show();
    }

    private string Caller => ClubNews.NameIn(m_Call);
    private string Game => m_Call.Args.Text(TalkArguments.GAME);

    /// <summary>What everybody pays at a cup. 0 at all other tables, where players choose their buy-in.</summary>
    private long BuyIn => long.TryParse(m_Call.Args.Text(TalkArguments.BUY_IN), out var buyIn) ? buyIn : 0;

    private bool IsOwn => UserManager.Instance.IsUser(m_Call.Sender);
    private Tournament? Table => int.TryParse(m_Call.Args.Text(TalkArguments.LOCATION), out var saloon) ? FriendStatus.TournamentOf(saloon) : null;

    protected override void OnEnable()
    {
        if (CommunityTalk.IsOpen(m_Call)) Hear(TimeEvents.OnSecondPassed, Expire);
    }

    private void Expire()
    {
        if (CommunityTalk.IsOpen(m_Call)) return;
        HearNoMore();
        Clear();
        Show();
    }

    private void Show()
    {
        if (IsOwn || Table is not { } table || !CommunityTalk.IsOpen(m_Call))
        {
            var own = !CommunityTalk.IsOpen(m_Call) ? Text.Key("COMMUNITY_CHAT_GAME_REQUEST_YOU_EXPIRED")
                : Table is { } here ? Text.Key("COMMUNITY_CHAT_GAME_REQUEST_YOU_POKER_TYPE", ("POKER_TYPE", TableFacts.NameOf(here)))
                : Text.Key("COMMUNITY_CHAT_GAME_REQUEST_YOU");
            var line = new ClubNews("icons/megaphone", IsOwn ? own : Text.Key("COMMUNITY_CHAT_GAME_REQUEST_EXPIRED", ("NAME", Caller)), m_Call.Timestamp);
            Size = line.Size;
            Add(line);
            return;
        }
        Size = new Vector2(WIDTH, 128);
        var member = CommunityManager.Instance.UserCommunity?.GetMember((int)m_Call.Sender);
        Add(new Frame("ui/frame_felt")
        {
            Size = new Vector2(868, 116),
            Content =
            {
                new Face(m_Call.Sender, member?.AvatarUrl ?? "", 92, member?.Level ?? 0) { X = -374 },
                new Label(Text.Key("COMMUNITY_CHAT_GAME_REQUEST_POKER_TYPE", ("NAME", Caller), ("POKER_TYPE", TableFacts.NameOf(table))), TextLook.Light, 27)
                { Pivot = Anchors.Left, Position = new Vector2(-312, 18), Size = new Vector2(524, 60), Wraps = true, PrefersOneLine = true, LineHeight = 1 },
                new Row
                {
                    Spacing = 20,
                    Pivot = Anchors.Left,
                    Position = new Vector2(-312, -28),
                    Content = { new Label(PriceOf(table), TextLook.Light, 22) { MaxWidth = 400 }, new Label(Days.Time(m_Call.Timestamp), TextLook.Soft, 20) },
                },
                new DestinationButton("ui/btn_green_small", Text.Key("JOIN"), () =>
                    FriendStatus.WayBeside(CallerOf(member), table, Game, () => Join(table, member)), 30)
                { Name = "FollowCallButton", Follows = FriendStatus.Changes, Leave = CommunityPopups.HideAll, Size = new Vector2(170, 76), X = 322 },
            },
        });
    }

    private Text PriceOf(Tournament table) =>
        table.IsKnockout ? Text.Key("BUY_IN_X", ("AMOUNT", Amounts.Written(BuyIn))) : TableFacts.Stakes(table).Value;

    private PlayerData CallerOf(CommunityMember? member) =>
        new() { UserId = (int)m_Call.Sender, NickName = Caller, Avatar = member?.AvatarUrl ?? "", Level = member?.Level ?? 0 };

    private void Join(Tournament table, CommunityMember? member) => FriendInvitation.Show(CallerOf(member), table, Game, BuyIn);
}
