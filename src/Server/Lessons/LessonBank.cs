using Quillfern.Server.Tables;

namespace Quillfern.Server.Lessons;

/// <summary>The bank of a lesson. Its chips belong to Mr Halvestra, so that players pay and receive nothing.</summary>
public sealed class LessonBank(LessonTable table, TableServices services) : TableBank(table, services)
{
    public override Seat? BuyIn(Hold hold)
    {
        var player = Services.Accounts.Get(hold.PlayerId);
        return new(hold.Number, player.Id, player.Nickname, player.Level, LessonKind.STARTING_CHIPS) { BuyIn = 0 };
    }

    public override bool Add(Seat seat, long chips, long buyIn) => false;

    public override void BeginHand(IEnumerable<Seat> players) { }

    public override void Store(Seat seat) { }

    public override void CashOut(Seat seat) { }
}
