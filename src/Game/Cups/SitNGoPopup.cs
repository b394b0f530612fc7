using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <param name="Last">The table whose cup the player has just finished, if they want to play for another one. Null otherwise.</param>
public sealed record CupOffer(Tournament Tournament, BaseGame? Last = null) : IPopupArguments<SitNGoPopup>
{
    public KeptSeat? Friend { get; init; }
}

/// <summary>Offers a seat at a table with a cup. It shows the prizes on a stage, and the stairs that the blinds climb.</summary>
public sealed class SitNGoPopup : BasePopup<CupOffer>, IIntroduced
{
    public TipId? Introduction => CupTips.IntroductionTo(Table);

    private Button? m_Button;
    private CupStage? m_Stage;

    public override bool ShowsPurse => true;
    public override bool LeadsToTable => true;
    public override bool ShowsBoardMoney => IsForSale;

    private Tournament Table => Arguments.Tournament;

    private ItemData? Ticket => CupTickets.For(Table, Table.MinBuyin);

    private bool IsForSale => EarlyAccess.IsFor(Table);

    protected override Node Build()
    {
        (m_Button, m_Stage) = (null, new CupStage(Table, Arguments.Friend?.Friend));
        var panel = new PopupPanel(TableFacts.NameOf(Table), Hide)
        {
            Size = new Vector2(1460, 920),
            Y = -42,
            Content =
            {
                new Node
                {
                    Y = 190,
                    Content =
                    {
                        new Image("cups/stage", 1340),
                        SpecialLook.Light(Table, new Vector2(1300, 400)),
                        SpecialLook.Emblems(Table, aside: 595, size: 110),
                        m_Stage,
                    },
                },
                new BlindStairs(Table.Template) { Name = "Stairs", Position = new Vector2(-236, -218) },
                Progress(),
                new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(CupTips.RulesOf(Table), force: true), 112)
                { Name = "HelpButton", Position = new Vector2(-708, 438) },
            },
        };
        if (Table.IsAnnouncing) panel.Add(new OpeningTime(Table) { Position = new Vector2(472, -286 + Lift) });
        else
        {
            panel.Add(Fee());
            panel.Add(m_Button = MakeButton());
        }
        return panel;
    }

    protected override void OnShown()
    {
        HearAny(GameEventsEvents.OnGameEventUpdated, Close);
        Hear(TournamentManager.Instance.Changed, FollowTime);
        HearAny(UserEvents.OnLevelChanged, DropLock);
    }

    /// <summary>Leaves the finished table from which the player wanted to go on, if they want no other seat.</summary>
    protected override void OnHidden()
    {
        if (!IsGameEnding) Arguments.Last?.RequestLeave();
    }

    /// <summary>Offers a seat as soon as an announced table opens, and closes the popup when the table closes.</summary>
    private void FollowTime()
    {
        if (!Table.IsOver)
        {
            if (m_Button is null && !Table.IsAnnouncing) Redraw();
            return;
        }
        Hide();
        CupOffers.TellClosed(Arguments.Friend, Arguments.Last);
    }

    /// <summary>Takes the lock and its price away when the player reaches the table's level, for example in a hand at another table.</summary>
    private void DropLock()
    {
        if (m_Stage is { Lock: not null } && !Table.Locked) Redraw();
    }

    /// <summary>Closes the popup when an event has replaced this table by another one, or when the event of this table is over.</summary>
    private void Close()
    {
        if (TournamentManager.Instance.GetGameEventTournament(Table) != Table) Hide();
    }

    /// <summary>Whether wins at this table bring a ring or a ticket.</summary>
    private bool HasPrizeToCollect => TournamentAchievementManager.Instance.GetItemByTournament(Table) is not null;

    /// <summary>How far the lower parts move up if there is neither a ring nor a ticket above them.</summary>
    private float Lift => HasPrizeToCollect ? 0 : 60;

    private Node Progress()
    {
        var way = HasPrizeToCollect ? RingProgress.Explained(Table) : new Node();
        way.Position = new Vector2(472, -112);
        return way;
    }

    private Node Fee()
    {
        var ticket = Ticket;
        return new Node
        {
            Position = new Vector2(472, (IsForSale ? -204 : -226) + Lift),
            Content =
            {
                IsForSale ? new Label(Text.Key("OPENS_AT_LEVEL_OR_NOW", ("LEVEL", Amounts.Written(Table.Template.Level))),
                    TextLook.Faint, 26)
                { Y = -56, MaxWidth = 396, Wraps = true, PrefersOneLine = true, LineHeight = 1 } : new Node(),
                new Label(Text.Key("BUY_IN"), TextLook.Faint, 26) { Pivot = Anchors.Left, X = -196 },
                new Row
                {
                    Pivot = Anchors.Right,
                    X = 196,
                    Spacing = 10,
                    Content =
                    {
                        new Image(ticket?.Drawing ?? "icons/chips") { Size = new Vector2(48) },
                        new Label(ticket is null ? Amounts.Written(Table.MinBuyin) : Text.Key("ONE_TICKET"), TextLook.DarkBold, 34)
                        { Name = "BuyIn" },
                    },
                },
            },
        };
    }

    private Button MakeButton()
    {
        var (size, place) = (new Vector2(396, 120), new Vector2(472, (IsForSale ? -356 : -346) + Lift));
        if (IsForSale && Table.State != TournamentState.Maintenance)
            return new EarlyAccess(Table, Arguments.Friend, EndSale) { Buying = () => m_Stage?.Lock?.Rattle() }.MakeButton(size, place);
        var (look, text) = Table switch
        {
            { State: TournamentState.Maintenance } => ("ui/btn_grey", Text.Key("MAINTENANCE")),
            _ when Ticket is not null => ("ui/btn_orange", Text.Key("USE_TICKET")),
            _ => ("ui/btn_orange", Text.Key("JOIN_TABLE")),
        };
        return new DestinationButton(look, text, () => CupOffers.WayTo(Table, Arguments.Friend, Play), 44)
        {
            Name = "PlayButton",
            OpenIcon = Table.State == TournamentState.Maintenance ? null : Ticket?.Drawing,
            Follows = Arguments.Friend is null ? [] : FriendStatus.Changes,
            Size = size,
            Position = place,
        };
    }

    /// <summary>Offers the seat that a friend keeps for the player. Without one, the lobby shows how the lock springs open.</summary>
    private void EndSale()
    {
        if (Arguments.Friend is null) Hide();
        else Redraw();
    }

    private void Play()
    {
        if (Ticket is not null) SitDown(Table.MinBuyin);
        else SeatChecks.SitDown(Table, new BuyInRange(Table.MinBuyin, Table.MinBuyin, 1), Table.MinBuyin, SitDown);
    }

    private void SitDown(long fee)
    {
        TableStarter.Instance.StartTournament(new TournamentRequest(Table, fee, Arguments.Friend?.GameId ?? "") { WithTicket = Ticket is not null });
        // In the lobby, the popup stays open until the table scene replaces it.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Hide();
        else m_Button?.IsWaiting = true;
    }
}
