using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Items;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>A kind of tables where everybody pays the same and plays until one player has all chips. The first places win prizes.</summary>
public abstract record TournamentKind(int SaloonId, int Level, long MinBuyIn, long MaxBuyIn, int SeatCount, int XpMultiplier)
    : TableKind(SaloonId, Level, MinBuyIn, MaxBuyIn, SeatCount, XpMultiplier)
{
    /// <summary>As at the first cash table, the lowest blind is 50. This is the value of the smallest chip, so lower bets would look like 50.</summary>
    protected static readonly IReadOnlyList<Blinds> AllBlinds =
        [.. ((long[])[50, 75, 125, 250, 375, 500, 1_000, 1_500, 2_500, 5_000]).Select(static small => new Blinds(small, 2 * small))];

    /// <summary>The stack that everybody begins with.</summary>
    public abstract long StartingChips { get; }

    /// <summary>The time from one level of the blinds to the next.</summary>
    public abstract TimeSpan BlindTime { get; }

    public virtual IReadOnlyList<Blinds> Levels => AllBlinds;

    /// <summary>The price, in board money, of access for players whose level is too low. 0 if they can't buy access.</summary>
    public int UnlockPrice { get; init; }

    /// <summary>The item that pays the lowest buy-in instead of chips, null for none.</summary>
    public int? Ticket { get; init; }

    /// <summary>The ring for the first ten cups that a player wins here; null for none.</summary>
    public int? Ring { get; init; }

    /// <summary>
    /// The rings for the next cups, one for every ten that the player wins. After the last one, the first ring comes again.
    /// </summary>
    public IReadOnlyList<int> LaterRings { get; init; } = [];

    /// <summary>The ticket that players win here with several cups; null for none. A table has either a ring or a ticket.</summary>
    public int? TicketToWin { get; init; }

    /// <summary>The item that players win with several cups, a ring or a ticket; null for none.</summary>
    public int? Collected => Ring ?? TicketToWin;

    /// <summary>The number of the achievement that shows the progress towards <see cref="Collected"/>.</summary>
    public int Achievement => TicketToWin is { } ticket ? 421 + ticket - ItemIds.SIT_N_GO_TICKET : 401 + (Ring ?? 0) - ItemIds.RINGS;

    /// <summary>The name of the statistic that counts a player's wins.</summary>
    public abstract string WinName { get; }

    /// <summary>Whether the prize is drawn only when all players are seated.</summary>
    public virtual bool IsDrawn => false;

    public override string Zone => TableCommands.ZONE;

    public override long Unit => Levels[0].Big;

    public override bool IsForMoney => false;

    public override bool IsOpenTo(Account player, TableServices services) =>
        base.IsOpenTo(player, services) || services.Features.Get<CupsFeature>()?.UnlockedBy(player.Id).Contains(SaloonId) == true;

    public override bool IsPaidFor(int player, long buyIn, TableServices services, Table? here = null) => Ticket is { } ticket && buyIn == MinBuyIn
        && services.Features.Get<ItemsFeature>()?.AmountOf(player, ticket) > (services.Features.Get<CupsFeature>()?.CountPromised(player, ticket, here) ?? 0);

    public override Table Open(int id, bool isPrivate, TableServices services, Village village) => new TournamentTable(id, this, isPrivate, services, village);

    /// <summary>Returns the prizes, from first place on. All places after the last prize win nothing.</summary>
    public abstract IReadOnlyList<long> DrawPrizes(long buyIn, TableChance chance);

    /// <summary>
    /// Returns the message that shows the prizes before the first hand, and the seconds that it needs on the screen. Null if everybody
    /// knows the prizes already.
    /// </summary>
    public virtual (string Command, SocketRecord Message, double Seconds)? TellPrizes(long buyIn, IReadOnlyList<long> prizes) => null;

    public abstract (string Command, TournamentResultBaseData Message) TellResult(Placing placing, TimeSpan duration);

    /// <summary>Returns the factor for experience that players gain for this buy-in.</summary>
    public virtual int XpMultiplierFor(long buyIn) => XpMultiplier;

    /// <summary>Returns how casually the villagers play for this buy-in, from 0 (they play their best) to 1.</summary>
    public abstract double EaseFor(long buyIn);

    /// <summary>Returns the experience for a place, which players gain in addition to the experience for each hand.</summary>
    public static int XpFor(int place) => place switch { 0 => 240, 1 => 120, _ => 60 };

    /// <summary>Whether this place brings the player closer to <see cref="Collected"/>.</summary>
    protected bool IsNearerToPrize(Placing placing) => placing.Place == 0 && Collected is not null;

    protected override void Describe(TournamentTemplate template)
    {
        template.MinPlayersRequired = SeatCount;
        template.LpMultiplier = XpMultiplier;
        template.AverageWaitTime = WaitingRoom.UsualSeconds(SeatCount);
        template.UnlockPrice = UnlockPrice;
        template.FeeItemId = Ticket ?? -1;
        (template.RingPoints, template.TicketPoints) = (Ring is null ? 0 : 1, TicketToWin is null ? 0 : 1);
        template.TournamentStartingChips = StartingChips;
        template.BlindRaiseAfterSeconds = (int)BlindTime.TotalSeconds;
        template.BlindLevels = [.. Levels.Select(static level => new BlindLevel(level.Small, level.Big))];
    }
}
