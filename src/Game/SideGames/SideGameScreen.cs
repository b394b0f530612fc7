using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>The base of games that are played for stakes in a panel beside the tables.</summary>
internal abstract class SideGameScreen<T> : Node where T : SideGameManager<T>, new()
{
    /// <param name="scenery">See <see cref="SidePanel"/>.</param>
    /// <param name="message">Shows what is missing or what went wrong.</param>
    /// <param name="bet">The stake of a game that is already running. 0 if there is none.</param>
    protected SideGameScreen(string scenery, Action close, PanelMessage message, long bet = 0)
    {
        (Stretch, Message) = (0, message);
        var manager = Singleton<T>.Instance;
        // The server may no longer offer the stake of a game that is still running.
        if (!manager.Stakes.Contains(bet)) bet = manager.Stakes.Contains(manager.Stake) ? manager.Stake : manager.GetRecommendedBet();
        if (!manager.IsLocked) manager.Stake = bet;
        Strip = new ChipStrip(manager.Stakes, bet, stake =>
        {
            manager.Stake = stake;
            OnStakeChosen();
        });
        Add(Panel = new SidePanel(scenery, close, () => Explain(isAsked: true)));
    }

    protected SidePanel Panel { get; }
    protected ChipStrip Strip { get; }
    protected PanelMessage Message { get; }

    /// <summary>Whether the rules open without a press at the player's first visit.</summary>
    protected virtual bool CanExplain => !Singleton<T>.Instance.IsLocked;

    /// <summary>Called when the player closes the game.</summary>
    public void Close()
    {
        Panel.SlideOut();
        Leave();
    }

    /// <summary>Lets winnings that are still on the screen fly to the counter, since the game closes.</summary>
    protected abstract void Leave();

    /// <summary>Shows the rules.</summary>
    /// <param name="isAsked">See <see cref="HelpMessage.Show"/>.</param>
    protected abstract void Explain(bool isAsked);

    protected virtual void OnStakeChosen() { }

    /// <summary>Offers chips to a player who can't pay a stake. Returns false if they can, or if there is nothing to offer.</summary>
    protected static bool OfferChips(long stake)
    {
        var (shop, need) = (ShopManager.Instance, new OutOfCurrency(ShopProductCurrencyType.Chips, stake) { CanWait = true });
        if (shop.HelpOut(need)) return true;
        if (need.Missing <= 0 || shop.IsShopReady || shop.PaymentBlocked) return false;
        // The cart tries to open when the player comes there.
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("NOT_ENOUGH_CHIPS_TITLE"),
            Message = Text.Key("NOT_ENOUGH_CHIPS_NEED_ANOTHER_X_DO_ACTION", ("VALUE", Amounts.Written(need.Missing))),
            ButtonText = Text.Key("VISIT_SHOP"),
            ButtonAction = static () => PopupManager.Instance.Show(new ShopVisit(ShopProductCurrencyType.Chips)),
            ShowCloseButton = true,
        });
        return true;
    }

    protected override void OnStart()
    {
        if (CanExplain && !Singleton<T>.Instance.HasBeenShown) Panel.ExplainFirst(() =>
        {
            Singleton<T>.Instance.HasBeenShown = true;
            Explain(isAsked: false);
        });
    }

    /// <summary>Leaves the game even if its popup stays open and only replaces this screen by a new one.</summary>
    protected override void OnDestroy()
    {
        // When the program ends, the manager may already be gone.
        if (Singleton<T>.HasInstance) Leave();
    }
}
