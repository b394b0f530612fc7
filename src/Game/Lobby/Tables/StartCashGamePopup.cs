using Quillfern.Engine;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <param name="Tournament">The kind of table.</param>
/// <param name="Rebuy">The table at which the player has lost all his chips; null when he sits down anew.</param>
/// <param name="Missed">What he has asked for there and can't pay any more: he is told at once what he can do.</param>
public sealed record CashGameBuyIn(Tournament Tournament, PokerGame? Rebuy = null, long Missed = 0) : IPopupArguments<StartCashGamePopup>;

/// <summary>The buy-in of a cash table.</summary>
public sealed class StartCashGamePopup : BuyInPopup<CashGameBuyIn>
{
    /// <summary>Without chips there is nothing to go back to at the table: he buys in or leaves.</summary>
    public override bool DontHideOnQuit => Rebuy is not null;

    protected override Tournament Table => Arguments.Tournament;
    protected override BaseGame? Rebuy => Arguments.Rebuy;
    protected override long Missed => Arguments.Missed;

    protected override IReadOnlyList<Node> Options => BuyInRange.IsBeginner(User.Level)
        ? []
        : [TopOffSwitch(TournamentManager.Instance.AutoTopOff, static on => TournamentManager.Instance.AutoTopOff = on, "AUTO_TOP_OFF_WHEN", -264)];

    protected override void BuyAgain(long chips) => Arguments.Rebuy?.Decisions.Rebuy(chips);

    protected override void OnCloseClicked()
    {
        base.OnCloseClicked();
        Rebuy?.RequestLeave();
    }
}
