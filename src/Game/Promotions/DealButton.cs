using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Net.Pictures;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Promotions;

/// <summary>
/// The merchant's cart in the village. A press opens the merchant's deal. If there are several, the player chooses one; if there is none,
/// the shop opens.
/// </summary>
public sealed class DealButton : VillageButton
{
    private readonly PlaceTiles m_Tiles = new();

    public DealButton() : base(Thing("cart", 166), static () => { })
    {
        Name = "CartButton";
        Add(m_Tiles);
        // Subscribe here and not in OnEnable, since a hidden cart must appear when the player reaches a level or new promotions arrive.
        HearAny(UserEvents.OnLevelChanged, Refresh);
        Hear(PromotionMessageEvents.OnPromotionMessageAmountChanged, Refresh);
        Refresh();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(TimeEvents.OnSecondPassed, RefreshPlate);
        RefreshPlate();
    }

    protected override void OnClick()
    {
        if (DealManager.Instance.Deals is [_, _, ..] deals) m_Tiles.Open([.. deals.Select(deal => new Tile(deal, m_Tiles.Shut))]);
        else DealManager.Instance.Open();
    }

    private void Refresh()
    {
        if (DealManager.IsOpen || DealManager.Instance.Deals.Count > 0) Show();
        else Hide();
    }

    /// <summary>Shows how long the deal lasts that ends first.</summary>
    private void RefreshPlate() => Plate = DealManager.Instance.Deals is [_, ..] deals
        ? Times.FormatTimeDays(deals.Min(static deal => deal.EndsAt) - TimeManager.Instance.GetLongServerTimeSeconds())
        : Text.Key("CART");

    private sealed class Tile : Pressable
    {
        private readonly Deal m_Deal;
        private readonly Action m_Shut;

        public Tile(Deal deal, Action shut)
        {
            (m_Deal, m_Shut, Name, Size) = (deal, shut, "DealTile", new Vector2(PlaceTiles.TILE, 218));
            Add(new RemotePicture(deal.Picture) { Size = new Vector2(174, 122), Y = 48 });
            var name = ShopLooks.Words(deal.Name, TextLook.Gold, 24, PlaceTiles.TILE - 8, 50);
            name.Y = -44;
            Add(name);
            Add(new DealClock(deal.EndsAt, 20, shut) { Y = -88 });
        }

        protected override void OnPress()
        {
            m_Shut();
            m_Deal.Open();
        }
    }
}
