using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Game.Hints;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <param name="Tournament">The kind of table.</param>
/// <param name="Rebuy">The table at which the player has lost all his chips; null when he sits down anew.</param>
/// <param name="Missed">What he has asked for there and can't pay any more: he is told at once what he can do.</param>
/// <param name="EndsAt">When his seat there is given up, by the game's own clock.</param>
public sealed record CashGameBuyIn(Tournament Tournament, PokerGame? Rebuy = null, long Missed = 0, double EndsAt = 0) : IPopupArguments<StartCashGamePopup>
{
    /// <summary>Where the player has chosen the table.</summary>
    public CashGameChoice? Choice { get; init; }
}

/// <summary>The buy-in of a cash table.</summary>
public sealed class StartCashGamePopup : BuyInPopup<CashGameBuyIn>, IIntroduced
{
    /// <summary>The table asks anew when it is on the screen again.</summary>
    public override bool CloseOnPokerGameDeactivated => Rebuy is not null;

    /// <summary>Not where the player has lost his chips: there this popup is the table's question to him.</summary>
    public override bool MakesWay => Rebuy is null;

    public TipId? Introduction => Rebuy is null ? TipId.CashGameIntro : null;

    protected override Tournament Table => Arguments.Tournament;
    protected override BaseGame? Rebuy => Arguments.Rebuy;
    protected override long Missed => Arguments.Missed;
    protected override Action? Back => Arguments.Choice is { } choice ? () => ParentPopupManager.Show(choice) : null;

    protected override IReadOnlyList<Node> Options => BuyInRange.IsBeginner(User.Level)
        ? []
        : [TopOffSwitch(TournamentManager.Instance.ShownAutoTopOff, static on => TournamentManager.Instance.AutoTopOff = on, "AUTO_TOP_OFF_WHEN", -264)];

    /// <summary>Without chips there is nothing to go back to at the table: the player buys in or leaves.</summary>
    public override bool Dismiss()
    {
        if (Rebuy is null) return base.Dismiss();
        PopupManager.Instance.AskToLeave();
        return true;
    }

    protected override Node Build()
    {
        var panel = base.Build();
        if (Rebuy is not null)
            panel.Add(new CountdownLabel(TextLook.DarkBold, 30, () =>
                Times.ShortFormatTimeMinutes(Math.Max(0, Arguments.EndsAt - Stage.Current.Time.Real)))
            { Position = new Vector2(178, -20) });
        return panel;
    }

    protected override void BuyAgain(long chips) => Arguments.Rebuy?.Decisions.Rebuy(chips);

    protected override void OnCloseClicked()
    {
        base.OnCloseClicked();
        Rebuy?.RequestLeave();
    }
}
