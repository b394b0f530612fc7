using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// Counts down how long the table keeps the seat of a player without chips. The clock appears in the upper right corner while a popup is
/// open, but not over the one for buying in again, which has its own countdown.
/// </summary>
internal sealed class SeatClock : Node
{
    private readonly PokerGame m_Game;
    private readonly Frame m_Sign;

    public SeatClock(PokerGame game)
    {
        (m_Game, Anchor, Layer) = (game, Anchors.TopRight, UiLayers.Effects);
        Add(m_Sign = new Frame("ui/label")
        {
            Name = "SeatClock",
            Size = new Vector2(150, 56),
            Active = false,
            Content =
            {
                new CountdownLabel(TextLook.Light, 28, () => Times.ShortFormatTimeMinutes(Math.Max(0, (game.Table.SeatEndsAt ?? 0) - Stage.Current.Time.Real)))
                { X = -32 },
            },
        });
    }

    protected override bool Arranges => true;

    protected override void Arrange() => Scale = new Vector2(WindowShape.Grown);

    protected override void OnEnable()
    {
        HearAny(PopupEvents.OnPopupOpened, Refresh);
        HearAny(PopupEvents.OnCurrentOpenPopupUpdated, Refresh);
        Hear(TimeEvents.OnSecondPassed, Refresh);
    }

    private void Refresh()
    {
        m_Sign.Active = m_Game.Table.SeatEndsAt is not null && PopupManager.Instance.Top is not (null or StartCashGamePopup);
        // In wide windows, the board game shows its progress beside the cross, so the clock is below.
        var isBelowCross = PopupManager.Instance.IsAnyFullScreenPopupOpen && !WindowShape.IsTall;
        m_Sign.Position = isBelowCross ? new Vector2(-96, -166) : new Vector2(-310, -58);
    }
}
