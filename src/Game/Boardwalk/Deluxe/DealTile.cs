using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>
/// The button on the board that opens the merchant's shop for dice. A mark on the button shows when some dice have a reduced price. While the
/// player rolls deluxe dice, the shop opens at these dice.
/// </summary>
internal sealed class DealTile : BoardTile
{
    private readonly TipBalloon m_Tip = Tip();
    private readonly TurningRays m_Rays = new(190, secondsAround: 15) { Y = 16, Alpha = 0.35f, Tint = "#FFE08A" };
    private int m_Rolled;

    public DealTile() : base("icons/ticket", Text.Key("DICE_DEALS"))
    {
        Name = "DealsButton";
        Behind(m_Rays);
        Add(m_Tip);
    }

    /// <summary>The item number of the deluxe dice that the player is rolling.</summary>
    public int Rolled
    {
        set
        {
            m_Rolled = value;
            m_Rays.Tint = DeluxeDice.GlowOf(Array.Find(DeluxeDice.Kinds, kind => kind.Die == value).Look);
            Show();
        }
    }

    private int? First => m_Rolled > 0 && DiceOffer.IsOpenFor(m_Rolled) ? m_Rolled : DiceOffer.First;

    /// <summary>Recommends deluxe dice to a player who has none and has just built a house. Houses pay more with those dice.</summary>
    public void Recommend(BoardView street)
    {
        var words = Text.Key("PAID_ROLL_UPGRADE_STREET_INFORMATION_TEXT");
        if (Active && HasRoomFor(words, street)) m_Tip.Show(words, Open, delay: 0.33f, displayTime: 3);
    }

    protected override void OnCreate()
    {
        HearAny(UserEvents.OnLevelChanged, Show);
        HearAny(GameEventsEvents.OnGameEventUpdated, Show);
        Hear(BoardwalkEvents.OnDataProcessed, Show);
        Hear(ShopEvents.OnAllDataHandledPackagesLoaded, Show);
        Show();
    }

    protected override void OnPress() => Open();

    private void Open()
    {
        if (First is { } die) _ = DiceOffer.Open(die);
    }

    private void Show()
    {
        Active = First is not null;
        Calls = DiceSale.Pack is not null;
    }
}
