using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>Texts and pictures that describe a table.</summary>
public static class TableFacts
{
    /// <summary>Returns the table's name. If the game has no text for its key, this is the server's own name for it.</summary>
    public static Text NameOf(Tournament table) => IsKnown(table.LanguageKeyName) || table.Name.Length == 0 ? Text.Key(table.LanguageKeyName) : table.Name;

    /// <summary>Returns the special rules of an event's table. Empty for all other tables.</summary>
    public static Text RulesOf(Tournament table) =>
        table.Template.IsGameEvent && table.LanguageKeyName + "_RULES" is var rules && IsKnown(rules) ? Text.Key(rules) : default;

    private static bool IsKnown(string key) => LanguageManager.Instance.Knows(key);

    /// <summary>
    /// Returns the blinds, as 500 / 1,000, or as 5K / 10K if they are high. Both are written in the same way, and never on two lines.
    /// </summary>
    public static Text Blinds(Tournament table)
    {
        var cut = table.BigBlind < 10_000 ? 10_000 : 1_000;
        return $"{Short(table.SmallBlind, cut)}\u00A0/\u00A0{Short(table.BigBlind, cut)}";
    }

    /// <summary>Returns the stakes of a table with their name: the blinds in poker, the range of bets in blackjack.</summary>
    public static (Text Name, Text Value) Stakes(Tournament table) => table.Template.BlackjackLevels is { Count: > 0 } stakes
        ? (Text.Key("STAKES"), Range(stakes[0].Value, stakes[^1].Value, stakes[^1].Value < 10_000 ? 10_000 : 1_000))
        : (Text.Key("BLINDS"), Blinds(table));

    /// <summary>Returns the highest prize of a cup for this buy-in, or the highest prizes of a wheel, and the price of the seat.</summary>
    public static IReadOnlyList<(Text Name, Text Value)> OfCup(Tournament cup, long buyIn) =>
    [
        cup.Template.SpinAndPlayConfigs.FirstOrDefault(level => level.Buyin == buyIn) is { } level
            ? JackpotsOf(level)
            : (Text.Key("FIRST_PRIZE"), ShortOfCup(cup.Template.PrizeDistribution.FirstOrDefault())),
        (Text.Key("BUY_IN"), SeatChecks.HasTicket(cup, buyIn) ? Text.Key("ONE_TICKET") : ShortOfCup(buyIn)),
    ];

    /// <summary>Returns the prizes that a wheel can draw. If the server doesn't name them, these are the usual three.</summary>
    public static IReadOnlyList<long> PrizesOf(SpinAndPlayConfig level) =>
        level.Prizes.Count > 0 ? level.Prizes : [1_000 * level.Buyin, 240 * level.Buyin, 120 * level.Buyin];

    /// <summary>
    /// Returns the three highest prizes of a wheel as on a podium: the highest one is in the middle, and larger. If the wheel has fewer prizes,
    /// returns only the highest.
    /// </summary>
    private static (Text Name, Text Value) JackpotsOf(SpinAndPlayConfig level) =>
        PrizesOf(level).OrderDescending().Take(3).Select(static prize => Amounts.ShortFormatNumber(prize, 1_000)).ToArray()
            is [var first, var second, var third]
            ? (Text.Key("JACKPOTS"), Text.Marked($"{second} <size=135%><color=#A5530C>{first}</color></size> {third}"))
            : (Text.Key("MOST_TO_WIN"), ShortOfCup(level.MaxPrize));

    /// <summary>Writes a price or prize of a cup in full if there is room for it.</summary>
    public static string ShortOfCup(long amount) => Short(amount, 100_000_000);

    /// <summary>Returns a text such as "20K to 200K".</summary>
    public static Text Range(BuyInRange range) => Range(range.Least, range.Most, 1_000);

    public static Text Range(long least, long most, long cut) =>
        least == most ? Short(least, cut) : Text.Key("X_TO_Y", ("FROM", Short(least, cut)), ("TO", Short(most, cut)));

    /// <summary>Writes an amount in full if it is below the limit, and shortened otherwise.</summary>
    public static string Short(long amount, long cut) =>
        amount < cut ? Amounts.Written(amount) : Amounts.ShortFormatNumber(amount, cut);

    /// <summary>Returns a pile of chips that is larger for higher buy-ins.</summary>
    public static string PileOf(Tournament table) => table.MinBuyin switch { < 20_000 => "lobby/pile_1", < 200_000 => "lobby/pile_2", _ => "lobby/pile_3" };

    /// <summary>Returns the picture that stands for a table where nothing else describes it.</summary>
    public static string PictureOf(Tournament table) => table.Type switch
    {
        TournamentType.SitNGo => "lobby/feature_sitngo",
        TournamentType.SpinAndPlay => "lobby/feature_spin",
        TournamentType.Blackjack => "icons/blackjack",
        _ => PileOf(table),
    };

    public static Frame Sheet(Vector2 size, Text name, Label value) => new("ui/frame_sheet")
    {
        Size = size,
        Content =
        {
            new Label(name, TextLook.Faint, 24) { Y = size.Y / 2 - 31, MaxWidth = size.X - 24 },
            value,
        },
    };

    /// <summary>Shows by how much the table multiplies experience and league points.</summary>
    public static Frame Multipliers(Tournament table) =>
        new("ui/frame_sheet") { Size = new Vector2(110, 104), Content = { AddMultipliers(new Column { Spacing = 4 }, table) } };

    /// <summary>Adds the table's multipliers to a row or column, which is returned.</summary>
    public static Stack AddMultipliers(Stack stack, Tournament table)
    {
        var (experience, leaguePoints) = TableBadge.FactorsAt(table);
        foreach (var (icon, times) in ((string, double)[])
            [("icons/star", experience), ("icons/league_points", TournamentManager.Instance.HasLeagues ? leaguePoints : 0)])
            if (times > 0) stack.Add(new Row { Spacing = 6, Content = { new Image(icon, 38), new Label($"{times}×", TextLook.DarkBold, 27) } });
        return stack;
    }

    public static Label Value(Text text, float width, float type, float y) => new(text, TextLook.DarkBold, type) { Y = y, MaxWidth = width };
}
