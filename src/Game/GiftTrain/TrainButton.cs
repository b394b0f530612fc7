using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.GiftTrain;

/// <summary>The merchant's cart beside a table, which is there only while a wagon of the gift train is free. A press opens the train.</summary>
internal sealed class TrainButton : VillageButton
{
    public TrainButton() : base(Thing("cart", 116), static () => RollingOffersManager.Instance.OpenPopup())
    {
        (Name, Plate, IsFree) = ("TrainButton", Text.Key("FREE"), true);
        // Subscribed here and not in OnEnable, since a hidden cart must appear when a new train arrives.
        Hear(RollingOffersEvents.OnTrainsChanged, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        if (RollingOffersManager.Instance.GetActiveController()?.Offer.FirstUnclaimed is { IsFree: true, ClaimWithAds: false }) Show();
        else Hide();
    }
}
