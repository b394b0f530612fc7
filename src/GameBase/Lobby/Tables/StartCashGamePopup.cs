using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Tables;

/// <param name="Tournament">The kind of table.</param>
/// <param name="Rebuy">The table at which the player has lost all their chips. Null if they are about to sit down.</param>
/// <param name="Missed">The buy-in that the player has asked for at this table but can't pay any more. 0 for none.</param>
public sealed record CashGameBuyIn(Tournament Tournament, BaseGame? Rebuy = null, long Missed = 0) : IPopupArguments<StartCashGamePopup>
{
    public bool IsAboutTable => Rebuy is not null;

    /// <summary>The popup in which the player has chosen the table. Null if they haven't come from such a popup.</summary>
    public CashGameChoice? Choice { get; init; }
}

/// <summary>Asks for the buy-in at a cash table.</summary>
public sealed class StartCashGamePopup : BuyInPopup<CashGameBuyIn>, IIntroduced
{
    private Node m_SeatClock = new();

    /// <summary>
    /// Whether the popup closes when another table comes onto the screen. The table opens it again when the player returns.
    /// </summary>
    public override bool CloseOnPokerGameDeactivated => Rebuy is not null;

    /// <summary>
    /// Whether the popup closes when the player wants to act at a table. If they have lost their chips, it stays open, since they have to
    /// buy in or leave.
    /// </summary>
    public override bool MakesWay => Rebuy is null;

    public TipId? Introduction => Rebuy is null ? TipId.CashGameIntro : null;

    protected override Tournament Table => Arguments.Tournament;
    protected override BaseGame? Rebuy => Arguments.Rebuy;
    protected override long Missed => Arguments.Missed;

    /// <summary>When the player loses their seat at this table, in seconds of <see cref="GameTime.Real"/>. Null if there is no limit.</summary>
    private double? SeatEndsAt => Rebuy?.Table.SeatEndsAt;

    protected override Action? Back => Arguments.Choice is { } choice ? () => Show(choice) : null;

    protected override IReadOnlyList<Node> Options => BuyInRange.IsBeginner(User.Level)
        ? []
        : [TopOffSwitch(TournamentManager.Instance.ShownAutoTopOff, static on => TournamentManager.Instance.AutoTopOff = on, "AUTO_TOP_OFF_WHEN", -264)];

    /// <summary>
    /// If the player has lost their chips at this table, asks whether they want to leave, since they can only buy in or leave.
    /// </summary>
    public override bool Dismiss()
    {
        if (Rebuy is null) return base.Dismiss();
        PopupManager.Instance.AskToLeave();
        return true;
    }

    protected override Node Build()
    {
        var panel = base.Build();
        panel.Add(m_SeatClock = new CountdownLabel(TextLook.DarkBold, 30, () =>
            Times.ShortFormatTimeMinutes(Math.Max(0, (SeatEndsAt ?? 0) - Stage.Current.Time.Real)))
        { Position = new Vector2(178, -20) });
        ShowSeatClock();
        return panel;
    }

    /// <summary>Whether the popup is open because the player has lost all their chips at this table.</summary>
    public bool IsOpenAt(BaseGame game) => IsOpen && Rebuy == game;

    protected override void OnShown()
    {
        base.OnShown();
        // To players who return to the table, the server reports the limit only after the popup has opened.
        Hear(TimeEvents.OnSecondPassed, ShowSeatClock);
    }

    private void ShowSeatClock() => m_SeatClock.Active = SeatEndsAt is not null;

    protected override void OnCloseClicked()
    {
        base.OnCloseClicked();
        Rebuy?.RequestLeave();
    }
}
