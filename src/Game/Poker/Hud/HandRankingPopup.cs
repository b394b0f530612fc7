using System.Globalization;
using System.Numerics;
using Quillfern.Cards;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

public sealed record HandRanking : IPopupArguments<HandRankingPopup>
{
    public bool IsAboutTable => true;
}

/// <summary>Shows which hand beats which, with an example of each. The hand that the player holds is highlighted.</summary>
public sealed class HandRankingPopup : BasePopup<HandRanking>
{
    private const int ROWS = 5;
    private const float STEP = 140;

    private static readonly Vector2 m_Row = new(704, 132);

    private static readonly (string Key, string Cards, int Bright)[] m_Hands =
    [
        ("HANDRANKS_ROYAL_FLUSH", "Ah Kh Qh Jh Th", 5), ("HANDRANKS_STRAIGHT_FLUSH", "9s 8s 7s 6s 5s", 5),
        ("HANDRANKS_FOUR_OF_A_KIND", "Qs Qh Qc Qd 7h", 4), ("HANDRANKS_FULL_HOUSE", "Tc Td Th 6s 6c", 5), ("HANDRANKS_FLUSH", "Ad Jd 8d 6d 2d", 5),
        ("HANDRANKS_STRAIGHT", "Ah Kh Qd Jc Ts", 5), ("HANDRANKS_THREE_OF_A_KIND", "7s 7h 7d Kc 4h", 3), ("HANDRANKS_TWO_PAIR", "Js Jd 5h 5c As", 4),
        ("HANDRANKS_PAIR", "Ac Ad Th 6s 3c", 2), ("HANDRANKS_HIGH_CARD", "Ks Jh 8c 5d 2s", 1),
    ];

    public override bool CloseOnPokerGameDeactivated => true;

    protected override IEnumerable<IEvent> Follows => GamesController.Instance.Active is PokerGame table ? [table.Events.OnCardsSeen] : [];

    protected override Node Build()
    {
        var own = GamesController.Instance.Active?.Table is PokerTable { Seats.User: { HasCards: true, UserHasFolded: false } user } table
            ? BestHand.KeyOf(user.UserCards, table.SeenCards)
            : "";
        var teaches = TournamentManager.Instance.Tournaments.Any(static table => table.IsTutorial)
            && !GamesController.Instance.Games.Any(static game => game.Tournament.IsTutorial);
        var panel = new PopupPanel(Text.Key("HAND_RANKING_TITLE"), Hide) { Size = new Vector2(1560, teaches ? 972 : 880), Y = teaches ? -28 : -20 };
        var first = panel.Size.Y / 2 - 148;
        for (var i = 0; i < m_Hands.Length; i++)
        {
            var row = Row(i + 1, m_Hands[i].Key, m_Hands[i].Cards, m_Hands[i].Bright, m_Hands[i].Key == own);
            row.Position = new Vector2(i < ROWS ? -364 : 364, first - i % ROWS * STEP);
            panel.Add(row);
        }
        panel.Add(new Label(Text.Key("EQUAL_PAIRS"), TextLook.Faint, 26)
        {
            Name = "EqualPairs",
            Y = first - (ROWS - 1) * STEP - 106,
            MaxWidth = 1420,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.1f,
        });
        if (teaches) AddLessons(panel);
        return panel;
    }

    private void AddLessons(PopupPanel panel)
    {
        panel.Add(new Label(Text.Key("LESSONS_TAKE_FIVE_MINUTES"), TextLook.Faint, 26)
        { Pivot = Anchors.Left, Position = new Vector2(-708, -404), MaxWidth = 960 });
        panel.Add(new Button("ui/btn_naked", Text.Key("LEARN_POKER"), Learn, 32)
        { Name = "PlayTutorialButton", Size = new Vector2(380, 94), Position = new Vector2(524, -404) });
    }

    /// <summary>Opens the list of lessons, or says that the player has to leave their tables first.</summary>
    private void Learn()
    {
        if (GamesController.Instance.IsPlaying)
        {
            PopupManager.Instance.Show(
                new MessagePopupParams { Title = Text.Key("ALREADY_PLAYING_POKER_TITLE"), Message = Text.Key("ALREADY_PLAYING_POKER_MESSAGE") });
            return;
        }
        Hide();
        Destinations.To(Destinations.LESSONS)?.Go();
    }

    private static Frame Row(int place, string key, string cards, int bright, bool isOwn)
    {
        var row = new Frame(isOwn ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = m_Row,
            Content =
            {
                new Label(place.ToString(CultureInfo.InvariantCulture), isOwn ? TextLook.DarkBold : TextLook.Faint, 36) { X = -308 },
                new Label(Text.Key(key), TextLook.DarkBold, 30) { Pivot = Anchors.Left, Position = new Vector2(-268, 20), MaxWidth = 254 },
                new Label(Text.Key("ABOUT_" + key), TextLook.Faint, 22)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-268, -20),
                    MaxWidth = 254,
                    Wraps = true,
                    LineHeight = 1.15f,
                },
                new SmallCards(Card.ParseAll(cards).Select(static card => new PokerCardData(card)), 64, 68, bright) { X = 28 },
            },
        };
        if (!isOwn) return row;
        var mark = new Tag { Position = new Vector2(-164, 62) };
        mark.Show("YOU_HOLD_THIS", "#8BE08A");
        row.Add(mark);
        return row;
    }
}
