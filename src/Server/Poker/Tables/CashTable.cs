using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Tables;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Poker.Tables;

/// <summary>A poker table at which players bet chips from their own bank.</summary>
public sealed class CashTable : PokerTable
{
    private const int MOST_BOTS = 7;

    private readonly BotHost m_Bots;

    public CashTable(int id, CashKind kind, bool isPrivate, TableServices services, Village village) : base(id, kind, isPrivate, services)
    {
        Kind = kind;
        Reception = new(this, services);
        m_Bots = new(this, village, services.Pace, MOST_BOTS, 1);
    }

    public override CashKind Kind { get; }

    public override CashReception Reception { get; }

    public override Blinds Blinds => new(Kind.SmallBlind, Kind.BigBlind);

    public override int XpMultiplier => Kind.XpMultiplier * Services.Features.FactorAt(Kind);

    protected override HandRules Rules => Kind.Rules;

    protected override bool CanPlay => base.CanPlay && Seats.Taken.Count(seat => seat.Chips > 0) > 1;

    protected override bool Handle(Seat seat, string command, SocketObject payload)
    {
        if (command == TableRequest.REBUY) Reception.Rebuy(seat, SocketRecord.Read<RebuyRequest>(payload).Buyin);
        // This request needs no answer: the server fills up stacks between hands without being asked.
        else return command == TableRequest.CONSUME_AUTO_TOPOFF_BANK || base.Handle(seat, command, payload);
        return true;
    }

    /// <summary>Takes a tip from a player's stack. Returns false if the tip would take their last chips.</summary>
    public bool TryTip(Seat seat, long tip)
    {
        if (seat.Stack <= tip) return false;
        Bank.Spend(seat, tip);
        Services.Database.Afterwards(() => (seat.Hand as HandPlayer)?.Spend(tip));
        return true;
    }

    public override void Welcome(Villager villager) => m_Bots.Welcome(villager);

    protected override void Prepare() => m_Bots.Prepare(Script?.Stacks);

    protected override async Task Play()
    {
        await base.Play();
        Reception.CareForStacks();
    }
}
