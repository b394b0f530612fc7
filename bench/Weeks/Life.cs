using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leagues;
using Quillfern.Server.Poker.Tables;
using Quillfern.Shared.Players;

namespace Quillfern.Weeks;

/// <summary>
/// A player who comes every day, on a server of their own whose clock is moved. They buy nothing, play no cups and belong to no club.
/// </summary>
internal sealed class Life(Habit habit) : IDisposable
{
    private const int QUARTER = 15 * 60;

    /// <summary>Hands in a quarter of an hour, as measured at the real tables, from the cheapest to the most expensive.</summary>
    private static readonly int[] m_Pace = [54, 36, 38, 34, 58];

    private readonly ServerProcess m_Server = new();
    private DateTimeOffset m_Now = DateTimeOffset.UtcNow;
    private HttpPlayer m_Player = null!;
    private Errands m_Errands = null!;

    public Habit Habit => habit;

    public List<Day> Days { get; } = [];

    /// <param name="days">The number of days. The first one is a Thursday.</param>
    public async Task Live(int days)
    {
        await m_Server.Start();
        await m_Server.Switch("""{"switch":"bots","delay":0,"pauses":false}""");
        await m_Server.Switch("""{"switch":"plan"}""");
        m_Player = m_Server.NewPlayer();
        m_Errands = new(m_Player);
        var first = new DateTimeOffset(m_Now.UtcDateTime.Date, TimeSpan.Zero).AddDays(1);
        while (first.DayOfWeek != DayOfWeek.Thursday) first = first.AddDays(1);
        for (var day = 0; day < days; day++) Days.Add(await Spend(first.AddDays(day)));
    }

    public void Dispose()
    {
        m_Player?.Dispose();
        m_Server.Dispose();
    }

    private async Task<Day> Spend(DateTimeOffset day)
    {
        var (gifts, moved, table) = (0L, 0L, 0);
        foreach (var hour in habit.Hours)
        {
            await Go(day.AddHours(hour));
            await m_Player.LogIn();
            var before = await Chips();
            await m_Errands.TakeGifts(m_Now.ToUnixTimeSeconds());
            gifts += await Chips() - before;
            await RunErrands();
            for (var quarter = 0; quarter < habit.Stay; quarter++)
            {
                var chips = await Chips();
                table = Math.Max(table, await Play());
                moved += Math.Abs(await Chips() - chips);
                await Go(m_Now.AddSeconds(QUARTER));
                await m_Errands.ThrowDice();
            }
            // The chips won or lost at the tables don't count as gifts.
            before = await Chips();
            await m_Errands.TakeGifts(m_Now.ToUnixTimeSeconds());
            gifts += await Chips() - before;
            await RunErrands();
        }
        var data = await GameData();
        var league = HttpRecord.Read<UserLeague>(data.Member("user").Member("league"));
        var ledger = await Ledger();
        return new(ledger.Long("chips"), ledger.Int("level"), $"{league.leagueIndex + 1}.{league.rankIndex + 1}", await m_Errands.Build(data), gifts,
            moved, table);
    }

    private async Task RunErrands()
    {
        await m_Errands.TakeBonuses();
        await m_Errands.ThrowDice();
        await m_Errands.TakePrizes(await GameData());
        await m_Errands.Build(await GameData());
    }

    /// <summary>Plays for a quarter of an hour at the table that the lobby suggests. A player who loses all they have brought goes back to the lobby.</summary>
    /// <returns>The number of the most expensive table at which the player sat, from 1 for the cheapest; 0 for none.</returns>
    private async Task<int> Play()
    {
        var dearest = 0;
        for (var rest = 1.0; rest > 0;)
        {
            var ledger = await Ledger();
            var (chips, level) = (ledger.Long("chips"), ledger.Int("level"));
            var table = Lobby.Table(chips, level);
            var place = CashKind.All.ToList().IndexOf(table);
            if (chips < table.MinBuyIn) break;
            dearest = Math.Max(dearest, place + 1);
            var hands = Math.Max(1, (int)(m_Pace[place] * rest));
            rest -= (double)await new Sitting(m_Server, m_Player, table).Play(Lobby.BuyIn(table, chips, level), hands) / m_Pace[place];
            if (hands <= 1) break;
        }
        return dearest;
    }

    private async Task Go(DateTimeOffset time)
    {
        await m_Server.Switch(JsonText.Print(new JsonObject { ["switch"] = "clock", ["forwardSeconds"] = (time - m_Now).TotalSeconds }));
        m_Now = time;
    }

    private async Task<JsonElement> GameData() => (await m_Player.Ask(new GetGameData { Language = "English", DeviceLanguage = "English" })).All;

    private async Task<long> Chips() => (await Ledger()).Long("chips");

    private Task<JsonElement> Ledger() => m_Server.Switch($$"""{"switch":"ledger","userId":{{m_Player.Id}}}""");
}
