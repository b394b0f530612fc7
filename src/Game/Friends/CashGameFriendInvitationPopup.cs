using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Friends;

namespace Quillfern.Game.Friends;

/// <summary>A seat beside a friend who is waiting for the player at a table.</summary>
public sealed record KeptSeat(PlayerData Friend, string GameId);

public sealed record FriendInvitation(PlayerData Friend, Tournament Tournament, string GameId) : IPopupArguments<CashGameFriendInvitationPopup>
{
    /// <summary>Offers a seat at a table where this friend plays and a seat is free.</summary>
    public static void Show(PlayerData friend)
    {
        if (FriendStatus.Of(friend.UserId).OpenTable is { } room && FriendStatus.TournamentOf(room.saloonId) is { } table)
            Show(friend, table, room.gameId, table.MinBuyin);
        // The seat that the friend's row offered isn't available any more.
        else PopupManager.Instance.ShowMessage(Text.Key("TABLE_FULL"), Text.Key("sorry_game_table_is_full"));
    }

    /// <param name="buyIn">The entry fee of a cup. Not used for other tables.</param>
    public static void Show(PlayerData friend, Tournament table, string gameId, long buyIn)
    {
        if (SeatChecks.WhyNot(table, gameId) is { HasHelp: true })
            PopupManager.Instance.Show(new MessagePopupParams
            {
                Title = Text.Key("FAILED_JOIN_FRIEND_TOURNAMENT_LOCKED_TITLE"),
                Message = Text.Key("FAILED_JOIN_FRIEND_TOURNAMENT_LOCKED_MESSAGE", ("NAME", friend.NickName), ("TOURNAMENT", TableFacts.NameOf(table))),
                ButtonAction = WantCup,
                ShowCloseButton = true,
            });
        else if (!SeatChecks.IsOpenTo(table, gameId)) return;
        else if (table.IsKnockout) WantCup();
        else PopupManager.Instance.Show(new FriendInvitation(friend, table, gameId));

        void WantCup() => GameInvites.Instance.CupWanted.Raise(table, buyIn, new KeptSeat(friend, gameId));
    }
}

/// <summary>Asks how many chips the player wants to bring to the free seat next to a friend.</summary>
public sealed class CashGameFriendInvitationPopup : BasePopup<FriendInvitation>
{
    private Label m_SelectedBuyinText = new("", TextLook.Hero, 84);
    private StepSlider? m_Slider;
    private long m_SelectedBuyin;

    public override bool ShowsPurse => true;

    private Tournament Table => Arguments.Tournament;

    private BuyInRange Range => BuyInRange.Of(Table);
    private TipId Help => Table.Type == TournamentType.Blackjack ? TipId.BlackjackBuyIn : TipId.CashGameBuyIn;

    protected override Node Build()
    {
        m_SelectedBuyinText = new Label("", TextLook.Hero, 84) { Name = "SelectedBuyIn", Position = new Vector2(210, 194), MaxWidth = 500 };
        var range = Range;
        var stakes = TableFacts.Stakes(Table);
        m_Slider = new StepSlider(676, range.Last, range.PlaceFor(Wallet.Instance.Chips, UserManager.Instance.Information.Level), Select)
        { Y = -102, Active = range.Last > 0 };
        m_Slider.Mark();
        m_Slider.Add(End(range.Least, -340, Anchors.Left));
        m_Slider.Add(End(range.Most, 340, Anchors.Right));
        // If there is only one amount to choose, the buttons take the room of the slider.
        var buttonY = m_Slider.Active ? -266 : -190;
        ShowReach(Wallet.Instance.Chips);
        return new PopupPanel(Text.Key("JOIN_X_AT_THE_TABLE", ("NAME", Arguments.Friend.NickName)), Hide)
        {
            Size = new Vector2(1100, 760),
            Y = -8,
            Content =
            {
                Chairs(),
                new Label(Text.Key("YOU_SIT_DOWN_WITH"), TextLook.Faint, 28) { Position = new Vector2(210, 264), MaxWidth = 460 },
                m_SelectedBuyinText,
                Fact(82, 204, stakes.Name, stakes.Value),
                Fact(257, 122, Text.Key("SEATS"), Amounts.Written(Table.Template.SeatCount)),
                Multipliers(),
                m_Slider,
                new Button("ui/btn_naked", Text.Key("NOT_NOW"), Hide, 36)
                { Name = "NotNowButton", Size = new Vector2(400, 104), Position = new Vector2(-240, buttonY) },
                new DestinationButton("ui/btn_orange", Text.Key("JOIN_TABLE"), () =>
                    FriendStatus.WayBeside(Arguments.Friend, Table, Arguments.GameId, OnClickJoinTable), 42)
                {
                    Name = "JoinTableButton",
                    Follows = [.. FriendStatus.Changes, TournamentManager.Instance.Changed],
                    Size = new Vector2(400, 104),
                    Position = new Vector2(240, buttonY),
                },
                new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(Help, force: true), 112)
                { Name = "HelpButton", Position = new Vector2(-528, 358) },
            },
        };
    }

    protected override void OnShown() => Hear(UserEvents.OnChipsChanged, ShowReach);

    private Frame Chairs()
    {
        var badge = TableBadge.Of(Table);
        // The chairs make room for the badge.
        var y = badge is null ? 24 : 2;
        badge?.Y = 118;
        return new Frame("ui/frame_felt")
        {
            Size = new Vector2(400, 310),
            Position = new Vector2(-280, 141),
            Clips = true,
            Content =
            {
                new Image("fx/glow", 420) { Light = true, Tint = "#FFD98A55", X = -70 },
                new Face(Arguments.Friend.UserId, Arguments.Friend.Avatar, 170, Arguments.Friend.Level) { Position = new Vector2(-82, y) },
                new Image("ui/seat_free", 140) { Position = new Vector2(102, y) },
                badge ?? new Node(),
                new TableMarks(Table) { Position = new Vector2(158, 114), Scale = new Vector2(0.66f) },
                new Frame("ui/label")
                {
                    Size = new Vector2(372, 56),
                    Y = -116,
                    Content = { new Label(TableFacts.NameOf(Table), TextLook.Plain, 27) { Name = "TableName", MaxWidth = 340 } },
                },
            },
        };
    }

    private static Frame Fact(float x, float width, Text name, Text value)
    {
        var sheet = TableFacts.Sheet(new Vector2(width, 104), name, TableFacts.Value(value, width - 22, 30, -21));
        sheet.Position = new Vector2(x, 66);
        return sheet;
    }

    private Frame Multipliers()
    {
        var sheet = TableFacts.Multipliers(Table);
        sheet.Position = new Vector2(385, 66);
        return sheet;
    }

    private static Label End(long amount, float x, Vector2 pivot) =>
        new(Amounts.Written(amount), TextLook.Faint, 26) { Pivot = pivot, Position = new Vector2(x, -62) };

    /// <summary>Updates what the player can afford, since they may buy chips while they choose.</summary>
    private void ShowReach(long chips)
    {
        m_Slider!.Reach = Range.PlaceWithin(chips);
        Select(m_Slider.Place);
    }

    private void Select(int place)
    {
        m_SelectedBuyin = Range.At(place);
        m_SelectedBuyinText.Text = Amounts.Written(m_SelectedBuyin);
        m_SelectedBuyinText.Grey = m_SelectedBuyin > Wallet.Instance.Chips ? 1 : 0;
    }

    private void OnClickJoinTable() => SeatChecks.SitDown(Table, Range, m_SelectedBuyin, Join);

    private void Join(long buyIn)
    {
        TableStarter.Instance.StartTournament(new TournamentRequest(Table, buyIn, Arguments.GameId));
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Hide();
    }
}
