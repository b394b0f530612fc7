using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Cups;

/// <param name="Level">The index of the buy-in that is chosen at first.</param>
/// <param name="Last">The table that the player has just finished, if they want to play at another one. Null otherwise.</param>
public sealed record SpinOffer(Tournament Tournament, int Level, BaseGame? Last = null) : IPopupArguments<SpinAndPlayPopup>
{
    /// <summary>The seat beside a friend who has invited the player. If set, only the ticket with the friend's buy-in is offered.</summary>
    public KeptSeat? Friend { get; init; }
}

/// <summary>
/// Offers tickets for the wheel, two of them in view. The upper half of the wheel shows what the chosen ticket can bring.
/// </summary>
public sealed class SpinAndPlayPopup : BasePopup<SpinOffer>, IIntroduced
{
    public TipId? Introduction => CupTips.IntroductionTo(Table);

    private const int IN_VIEW = 2;
    private const float STEP = 684;

    private readonly List<SpinTicket> m_Tickets = [];
    private Node m_Strip = new(), m_Sunrise = new();
    private RoundButton? m_Left, m_Right;
    private DestinationButton? m_Play, m_Sale;
    private MerryWheel? m_Wheel;
    private int m_First, m_Chosen;

    public override bool ShowsPurse => true;
    public override bool LeadsToTable => true;
    public override bool ShowsBoardMoney => IsForSale;

    private Tournament Table => Arguments.Tournament;
    private bool IsForSale => EarlyAccess.IsFor(Table);

    /// <summary>The buy-ins that are offered. For a seat beside a friend, there is only one.</summary>
    private IReadOnlyList<SpinAndPlayConfig> Levels =>
        Arguments.Friend is null ? Table.Template.SpinAndPlayConfigs : [Table.Template.SpinAndPlayConfigs[Arguments.Level]];

    /// <summary>Whether an item pays for the chosen ticket, so that it costs no chips.</summary>
    private bool HasTicket => CupTickets.For(Table, Levels[m_Chosen].Buyin) is not null;

    protected override Node Build()
    {
        m_Tickets.Clear();
        var isOnly = Table.Template.SpinAndPlayConfigs.Count == 1;
        foreach (var (i, level) in Levels.Index())
            m_Tickets.Add(new SpinTicket(level, CupTickets.For(Table, level.Buyin), i, isOnly, () => Choose(i)) { X = (i - 0.5f) * STEP });
        (m_Strip, m_Sunrise, m_Wheel) = (new Node(), new Node { Size = new Vector2(560, 300), Position = new Vector2(-436, -258), Clips = true }, null);
        m_Strip.Add([.. m_Tickets]);
        if (Arguments.Friend is { Friend: var friend })
        {
            m_Strip.Add(new Face(friend.UserId, friend.Avatar, 240, friend.Level) { Position = new Vector2(STEP / 2, 36) });
            m_Strip.Add(new Label(Text.Key("JOIN_X_AT_THE_TABLE", ("NAME", friend.NickName)), TextLook.DarkBold, 32)
            { Position = new Vector2(STEP / 2, -134), MaxWidth = 620 });
        }
        else if (Levels.Count == 1 && TournamentAchievementManager.Instance.GetItemByTournament(Table) is { } prize) ShowPrize(prize);
        m_Left = Arrow(-1);
        m_Right = Arrow(1);
        var (size, place) = (new Vector2(416, 124), new Vector2(464, -286));
        m_Sale = IsForSale && !Table.IsAnnouncing && Table.State != TournamentState.Maintenance
            ? new EarlyAccess(Table, Arguments.Friend, EndSale).MakeButton(size, place)
            : null;
        m_Play = Table.IsAnnouncing || m_Sale is not null ? null : new DestinationButton("ui/btn_orange", "", () => CupOffers.WayTo(Table, Arguments.Friend, Play), 44)
        {
            Name = "PlayButton",
            Follows = Arguments.Friend is null ? [] : FriendStatus.Changes,
            Size = size,
            Position = place,
        };
        var panel = new PopupPanel(TableFacts.NameOf(Table), Hide)
        {
            Size = new Vector2(1480, 860),
            Y = -14,
            Content =
            {
                new Node
                {
                    Size = new Vector2(1384, 440),
                    Y = 134,
                    Clips = true,
                    Content = { new Node { X = STEP / 2, Content = { SpecialLook.Light(Table, new Vector2(660, 440), strength: 0.4f) } }, m_Strip },
                },
                new Node { Y = 424, Content = { SpecialLook.Emblems(Table, aside: 500, size: 104) } },
                m_Left,
                m_Right,
                m_Sunrise,
                new Label(Text.Key("SPIN_RULES", ("PLAYERS", $"{Table.Template.SeatCount}")), TextLook.DarkBold, 30)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-136, -236),
                    MaxWidth = 372,
                    Wraps = true,
                    LineHeight = 1.25f,
                },
                new Label(m_Sale is null ? Text.Key("WHEEL_TURNS_FIRST")
                    : Text.Key("OPENS_AT_LEVEL_OR_NOW", ("LEVEL", Amounts.Written(Table.Template.Level))), TextLook.Faint, 24)
                { Pivot = Anchors.Left, Position = new Vector2(-136, -312), MaxWidth = 380, Wraps = true },
                new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(CupTips.RulesOf(Table), force: true), 112)
                { Name = "HelpButton", Position = new Vector2(-718, 408) },
                new TableMarks(Table) { Position = new Vector2(196, -140) },
                m_Play ?? m_Sale ?? (Node)new OpeningTime(Table) { Position = new Vector2(464, -302) },
            },
        };
        if (TableBadge.Of(Table) is { } badge)
        {
            badge.Position = new Vector2(TableBadge.WIDTH / 2 - 136, -140);
            panel.Add(badge);
        }
        if (TournamentAchievementManager.Instance.GetItemByTournament(Table) is not null)
        {
            var way = RingProgress.Explained(Table);
            way.Position = new Vector2(464, -156);
            (m_Play ?? m_Sale)?.Y -= 16;
            panel.Add(way);
        }
        m_Chosen = -1;
        Choose(Math.Clamp(Arguments.Level, 0, Levels.Count - 1));
        Move(m_Chosen, animated: false);
        return panel;
    }

    protected override void OnShown() => Hear(TournamentManager.Instance.Changed, Follow);

    /// <inheritdoc cref="SitNGoPopup.OnHidden"/>
    protected override void OnHidden()
    {
        if (!IsGameEnding) Arguments.Last?.RequestLeave();
    }

    /// <summary>
    /// Offers a seat as soon as an announced wheel opens, or when the player reaches the wheel's level. Closes the popup when the wheel closes.
    /// </summary>
    private void Follow()
    {
        if (!TournamentManager.HasClosed(Table))
        {
            if (m_Play is null && !Table.IsAnnouncing && (m_Sale is null || !Table.Locked)) Redraw();
            return;
        }
        Hide();
        CupOffers.TellClosed(Arguments.Friend, Arguments.Last);
    }

    /// <summary>Shows what players win with several cups beside the only ticket: a ring with its best players, or a ticket.</summary>
    private void ShowPrize(ItemData prize)
    {
        if (prize.HasTag(ItemTags.TICKET))
        {
            m_Strip.Add(new Image(prize.Drawing, 300) { Position = new Vector2(STEP / 2, 28) });
            m_Strip.Add(new Label(Text.Key(prize.LanguageKeyName), TextLook.DarkBold, 32) { Position = new Vector2(STEP / 2, -134), MaxWidth = 620 });
            return;
        }
        m_Strip.Add(new RingView(prize, Math.Max(1, InventoryManager.Instance.GetInventoryAmount(prize)), 250, showsCount: false)
        { Position = new Vector2(STEP / 2 - 178, 0) });
        m_Strip.Add(new RingPoster(Table, prize) { Position = new Vector2(STEP / 2 + 140, 0) });
    }

    private RoundButton Arrow(int step) => new("ui/btn_round_blue", "icons/arrow_right", () => Move(m_First + step, animated: true), 104)
    {
        Name = step < 0 ? "LeftArrow" : "RightArrow",
        Active = false,
        Position = new Vector2(740 * step, 134),
        Scale = new Vector2(step, 1),
    };

    /// <summary>Moves the strip of tickets. An arrow disappears if there are no more tickets on its side.</summary>
    private void Move(int first, bool animated)
    {
        m_First = Math.Clamp(first, 0, Math.Max(0, m_Tickets.Count - IN_VIEW));
        m_Strip.TweenX(-STEP * m_First, animated ? 0.33f : 0, Ease.OutExpo).Replacing();
        Show(m_Left, m_First > 0);
        Show(m_Right, m_First + IN_VIEW < m_Tickets.Count);
    }

    /// <summary>Shows or hides an arrow. An arrow that appears pops up.</summary>
    private static void Show(RoundButton? arrow, bool isNeeded)
    {
        if (arrow is null || arrow.Active == isNeeded) return;
        arrow.Active = isNeeded;
        arrow.Scale = Vector2.Zero;
        arrow.TweenScale(new Vector2(MathF.Sign(arrow.X), 1), 0.2f, Ease.OutBack).Replacing();
    }

    private void Choose(int number)
    {
        if (number == m_Chosen) return;
        if (m_Chosen >= 0) SoundManager.Instance.PlaySound(SoundNames.SELECT);
        m_Chosen = number;
        foreach (var (i, ticket) in m_Tickets.Index()) ticket.IsChosen = i == number;
        m_Play?.Words = HasTicket ? Text.Key("USE_TICKET") : Text.Key("PLAY_FOR_X", ("AMOUNT", Amounts.Written(Levels[number].Buyin)));
        ShowPrizes(Levels[number]);
    }

    /// <summary>Puts the prizes of the chosen ticket on the wheel, and turns it by one slice.</summary>
    private void ShowPrizes(SpinAndPlayConfig level)
    {
        var before = m_Wheel?.Turn;
        m_Wheel?.Destroy();
        m_Wheel = new MerryWheel(TableFacts.PrizesOf(level)) { Y = -172, Scale = new Vector2(0.537f), Turn = before ?? 0 };
        m_Sunrise.Add(m_Wheel);
        if (before is { } turn) Tween.Between(turn, turn + m_Wheel.Slice, 0.4f, at => m_Wheel.Turn = at, Ease.OutBack).Of(m_Wheel);
    }

    /// <inheritdoc cref="SitNGoPopup.EndSale"/>
    private void EndSale()
    {
        if (Arguments.Friend is null) Hide();
        else Redraw();
    }

    private void Play()
    {
        var buyIn = Levels[m_Chosen].Buyin;
        if (HasTicket) SitDown(buyIn);
        else SeatChecks.SitDown(Table, new BuyInRange(buyIn, buyIn, 1), buyIn, SitDown);
    }

    private void SitDown(long buyIn)
    {
        TableStarter.Instance.StartTournament(new TournamentRequest(Table, buyIn, Arguments.Friend?.GameId ?? "")
        {
            WithTicket = CupTickets.For(Table, buyIn) is not null,
        });
        // In the lobby, the popup stays open until the table scene replaces it.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Hide();
        else m_Play?.IsWaiting = true;
    }
}
