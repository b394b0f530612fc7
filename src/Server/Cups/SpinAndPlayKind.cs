using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Poker.Tables;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Cups;

/// <summary>Spin and play: before the first hand a wheel sets the prize, and the winner takes it all.</summary>
public sealed record SpinAndPlayKind() : TournamentKind(3001, Level: 1, MinBuyIn: 2_000, MaxBuyIn: 250_000, SeatCount: 3, XpMultiplier: 1)
{
    private const int OUT_OF = 1_000_000;

    /// <summary>How long the clients show the wheel.</summary>
    private const double SPIN_SECONDS = 5;

    /// <summary>
    /// The possible buy-ins. Each has a factor for experience, and a number from 0 to 1 for how casually the villagers play.
    /// </summary>
    private static readonly (long BuyIn, int XpMultiplier, double Ease)[] m_Levels = [(2_000, 1, 1), (10_000, 1, 0.7), (50_000, 2, 0.35), (250_000, 3, 0)];

    /// <summary>
    /// The prizes on the wheel as multiples of the buy-in, and how often each comes up in a million spins. On average, the winner gets 2.85
    /// of the three buy-ins.
    /// </summary>
    public static IReadOnlyList<(int Multiple, int Chance)> Slices { get; } =
        [(2, 507_140), (3, 402_240), (5, 75_000), (10, 15_000), (120, 500), (240, 100), (1_000, 20)];

    public override string Saloon => SaloonTypes.SPIN_AND_PLAY;

    public override string WinName => "spinandplaywon";

    public override int Template => 700 + Number;

    public override long StartingChips => 2_500;

    public override TimeSpan BlindTime => TimeSpan.FromMinutes(2);

    public override IReadOnlyList<Blinds> Levels { get; } = [.. AllBlinds.Take(7)];

    public override bool IsDrawn => true;

    protected override string Name => "Spin and play";

    public override string LanguageKey => $"SPIN_AND_PLAY_{Number}";

    public override bool Takes(long buyIn) => Array.Exists(m_Levels, level => level.BuyIn == buyIn);

    public override int XpMultiplierFor(long buyIn) => LevelOf(buyIn).XpMultiplier;

    public override double EaseFor(long buyIn) => LevelOf(buyIn).Ease;

    public override IReadOnlyList<long> DrawPrizes(long buyIn, TableChance chance) => [buyIn * (chance.TakeWanted() ?? Draw(chance.Random))];

    public static int Draw(Random random)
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

    private static (long BuyIn, int XpMultiplier, double Ease) LevelOf(long buyIn) => Array.Find(m_Levels, level => level.BuyIn == buyIn);

    protected override void Describe(TournamentTemplate template)
    {
        base.Describe(template);
        template.SpinAndPlayConfigs =
        [
            .. m_Levels.Select(static level => new SpinAndPlayConfig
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
