using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Lobby;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>Spin and play: before the first hand a wheel sets the prize, and the winner takes it all.</summary>
/// <param name="BuyIns">
/// The possible buy-ins, lowest first. Each has a factor for experience, and a number from 0 to 1 for how casually the villagers play.
/// </param>
/// <param name="Slices">The prizes on the wheel as multiples of the buy-in, and how often each comes up in a million spins.</param>
public sealed record SpinAndPlayKind(
    int SaloonId, IReadOnlyList<(long BuyIn, int XpMultiplier, double Ease)> BuyIns, IReadOnlyList<(int Multiple, int Chance)> Slices)
    : TournamentKind(SaloonId, Level: 1, BuyIns[0].BuyIn, BuyIns[^1].BuyIn, SeatCount: 3, BuyIns[0].XpMultiplier)
{
    private const int OUT_OF = 1_000_000;

    /// <summary>How long the clients show the wheel.</summary>
    private const double SPIN_SECONDS = 5;

    /// <summary>Creates the Merry Wheel. On average, its winner gets 2.85 of the three buy-ins.</summary>
    public SpinAndPlayKind() : this(
        3001,
        [(2_000, 1, 1), (10_000, 1, 0.7), (50_000, 2, 0.35), (250_000, 3, 0)],
        [(2, 507_140), (3, 402_240), (5, 75_000), (10, 15_000), (120, 500), (240, 100), (1_000, 20)])
    { }

    public override string Saloon => SaloonTypes.SPIN_AND_PLAY;

    public override string WinName => "spinandplaywon";

    public override int Template => 700 + Number;

    public override long StartingChips => 2_500;

    public override TimeSpan BlindTime => TimeSpan.FromMinutes(2);

    public override IReadOnlyList<Blinds> Levels { get; } = [.. AllBlinds.Take(7)];

    public override bool IsDrawn => true;

    protected override string Name => "Spin and play";

    public override string LanguageKey => $"SPIN_AND_PLAY_{Number}";

    public override bool Takes(long buyIn) => BuyIns.Any(level => level.BuyIn == buyIn);

    public override int XpMultiplierFor(long buyIn) => LevelOf(buyIn).XpMultiplier;

    public override double EaseFor(long buyIn) => LevelOf(buyIn).Ease;

    public override IReadOnlyList<long> DrawPrizes(long buyIn, TableChance chance) => [buyIn * (chance.TakeWanted() ?? Draw(chance.Random))];

    public int Draw(Random random)
    {
        var left = random.Next(OUT_OF);
        return Slices.First(slice => (left -= slice.Chance) < 0).Multiple;
    }

    public override (string, SocketRecord, double)? TellPrizes(long buyIn, IReadOnlyList<long> prizes) => (
        TournamentCommands.ON_SPIN_AND_PLAY_SPIN,
        new SpinAndPlaySpinData
        {
            prize = prizes[0],
            prizes = [.. Slices.Select(slice => new SpinPrizeData(slice.Multiple, slice.Multiple * buyIn, slice.Chance))]
        },
        SPIN_SECONDS);

    public override (string, TournamentResultBaseData) TellResult(Placing placing, TimeSpan duration) =>
        (TournamentCommands.ON_SPIN_AND_PLAY_RESULT, new SpinAndPlaySpinData
        {
            place = placing.Place,
            prize = placing.Prize,
            badgeProgressionMade = IsNearerToPrize(placing),
        });

    private (long BuyIn, int XpMultiplier, double Ease) LevelOf(long buyIn) => BuyIns.FirstOrDefault(level => level.BuyIn == buyIn);

    protected override void Describe(TournamentTemplate template)
    {
        base.Describe(template);
        template.SpinAndPlayConfigs =
        [
            .. BuyIns.Select(level => new SpinAndPlayConfig
            {
                Buyin = level.BuyIn,
                MaxPrize = level.BuyIn * Slices.Max(static slice => slice.Multiple),
                Prizes = [.. Slices.Select(slice => level.BuyIn * slice.Multiple)],
                XpMultiplier = level.XpMultiplier,
                LpMultiplier = level.XpMultiplier,
            }),
        ];
    }
}
