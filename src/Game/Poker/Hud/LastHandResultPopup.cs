using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <param name="Own">The player's own two cards. They are known here even if nobody else has seen them.</param>
public sealed record LastHandResult(PokerDevideWinningsData Data, Text Table, IReadOnlyList<PokerCardData> Own) : IPopupArguments<LastHandResultPopup>
{
    public bool IsAboutTable => true;

    /// <summary>The name of the picture on the backs of the table's cards.</summary>
    public string CardBack { get; init; } = "cards/back_blue";

    /// <summary>Returns the last hand of a table, or null before the first one has ended.</summary>
    public static LastHandResult? Of(PokerTable table) =>
        table.LastHand is { } last
            ? new LastHandResult(last.Data, TableFacts.NameOf(table.Tournament), last.UserCards) { CardBack = TableLook.Of(table.Tournament).CardBackName }
            : null;

    /// <summary>Shows the last hand of the table on the screen, above all other popups.</summary>
    public static void Show(PokerTable table)
    {
        if (Of(table) is { } result) PopupManager.Instance.Show(result);
    }
}

/// <summary>Shows the cards and the winnings of each player in the last hand.</summary>
public sealed class LastHandResultPopup : BasePopup<LastHandResult>
{
    private const int TOTAL_CARDS = 5, POCKET_CARDS = 2;
    private const float WIDTH = 1432, ROW = 1348;

    private static readonly TextLook m_Won = TextLook.Gold with { Name = "GoldOnPaper", Outline = "#5A2A0E", OutlineWidth = 0.16f };

    public override bool CloseOnPokerGameDeactivated => true;

    protected override Node Build()
    {
        var list = new ListWell(WIDTH, 604) { Padding = new Edges(20, 16) };
        var place = 0;
        // Some servers describe only the winners.
        var players = Arguments.Data is { lastHandResult: { Count: > 0 } all } ? all : Arguments.Data.players;
        foreach (var player in players.OrderBy(static player => player.winnerOrder)) list.Content.Add(Row(player, ++place));
        return new PopupPanel(Text.Key("PREVIOUS_HAND"), Hide)
        {
            Size = new Vector2(1560, 0),
            Y = -30,
            Content = { new Column { Padding = new Edges(0, 74, 0, 64), Spacing = 16, Content = { Top(), list } } },
        };
    }

    private Frame Top() => new("ui/frame_felt")
    {
        Size = new Vector2(WIDTH, 176),
        Content =
        {
            new Label(Text.Key("POT"), TextLook.Light, 26) { Pivot = Anchors.Left, Position = new Vector2(-676, 22) },
            new Label(Amounts.Written(Arguments.Data.players.Sum(static player => player.totalWon)), TextLook.Gold, 44)
            { Name = "Pot", Pivot = Anchors.Left, Position = new Vector2(-676, -22), MaxWidth = 400 },
            Cards(Fill(Arguments.Data.TableCards, TOTAL_CARDS), 104, 108, -216),
            new Label(Arguments.Table, TextLook.Light, 24) { Pivot = Anchors.Right, X = 676, MaxWidth = 360 },
        },
    };

    private Frame Row(WinningPlayerData player, int place)
    {
        var isUser = UserManager.Instance.IsUser(player.userId);
        var won = player.totalWon;
        // A player who has neither shown a hand nor won anything has folded. If all others fold, the winner needn't show a hand.
        var hand = player.handType.Length == 0 && won < 1 ? Text.Key("FOLDED") : BestHand.ShownNameOf(player.handType, player.cards);
        return new Frame(isUser ? "ui/frame_lit" : "ui/frame_sheet")
        {
            Size = new Vector2(ROW, 112),
            Content =
            {
                new Label(place.ToString(CultureInfo.InvariantCulture), isUser ? TextLook.DarkBold : TextLook.Faint, 36) { X = At(40) },
                new Portrait(player.userId, player.avatarUrl, 84) { X = At(122) },
                new Image("ui/avatar_frame", 112) { X = At(122) },
                new Label(isUser ? Text.Key("YOU") : player.name, TextLook.DarkBold, 30)
                { Pivot = Anchors.Left, Position = new Vector2(At(196), hand.IsEmpty ? 0 : 18), MaxWidth = 220 },
                new Label(hand, TextLook.Faint, 24)
                { Pivot = Anchors.Left, Position = new Vector2(At(196), -20), MaxWidth = 220, Wraps = true, LineHeight = 1.1f },
                Cards(isUser && Arguments.Own.Count > 0 ? Arguments.Own : Fill(player.cards.Count > 0 ? player.pocketCards : [], POCKET_CARDS),
                    68, 74, At(468)),
                // If the hand wasn't shown, its best five cards lie face down.
                Cards(Fill(player.cards, TOTAL_CARDS), 68, 74, At(704), Counting(player.handType)),
                new Label(won < 1 ? "–" : "+" + Amounts.Written(won), won < 1 ? TextLook.Faint : m_Won, won < 1 ? 32 : 40)
                { Pivot = Anchors.Right, X = ROW / 2 - 32, MaxWidth = 270 },
            },
        };
    }

    private SmallCards Cards(IEnumerable<PokerCardData?> cards, float width, float step, float x, int bright = TOTAL_CARDS) =>
        new(cards, width, step, bright, Arguments.CardBack) { X = x };

    private static float At(float fromLeft) => fromLeft - ROW / 2;

    private static IEnumerable<PokerCardData?> Fill(List<PokerCardData> cards, int count)
    {
        for (var i = 0; i < count; i++) yield return i < cards.Count ? cards[i] : null;
    }

    /// <summary>Returns how many of the best five cards make the hand. The others are kickers, which come last.</summary>
    private static int Counting(string handType) =>
        handType switch { "highcard" => 1, "pair" => 2, "trips" => 3, "twopairs" or "quads" => 4, _ => TOTAL_CARDS };
}
