using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Calendar;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>
/// The button on the board that opens the merchant's shop for dice. A mark on the button shows when some dice have a reduced price.
/// </summary>
internal sealed class DealTile : BoardTile
{
    private readonly TipBalloon m_Tip = Tip();

    public DealTile() : base("icons/ticket", Text.Key("DICE_DEALS"), Open, 84)
    {
        Name = "DealsButton";
        Behind(new TurningRays(190, secondsAround: 15) { Y = 16, Alpha = 0.35f, Tint = "#FFE08A" });
        Add(m_Tip);
    }

    /// <summary>Recommends deluxe dice to a player who has none and has just built a house. Houses pay more with those dice.</summary>
    public void Recommend()
    {
        if (Active) m_Tip.Show(Text.Key("DELUXE_DICE_HOUSE_TIP"), Open, delay: 0.33f, displayTime: 3);
    }

    protected override void OnCreate()
    {
        HearAny(UserEvents.OnLevelChanged, Show);
        HearAny(GameEventsEvents.OnGameEventUpdated, Show);
        Hear(BoardwalkEvents.OnDataProcessed, Show);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Show);
        Show();
    }

    private static void Open()
    {
        if (DiceOffer.First is { } die) _ = DiceOffer.Open(die);
    }

    private void Show()
    {
        Active = DiceOffer.First is not null;
        Calls = DiceSale.Pack is not null;
    }
}
