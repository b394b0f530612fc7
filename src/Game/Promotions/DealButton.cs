using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Promotions.Boards;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Promotions;

/// <summary>
/// The merchant's cart in the village. A press opens the merchant's deal. If there are several, the player chooses one; if there is none,
/// the shop opens. Beside a table, the cart is there only while there are deals.
/// </summary>
public sealed class DealButton : VillageButton
{
    private readonly PlaceTiles m_Tiles;
    private readonly bool m_IsAtTable;

    /// <param name="isAtTable">Whether the cart is beside a table, where it is smaller and in the corner.</param>
    public DealButton(bool isAtTable = false) : base(Thing("cart", isAtTable ? 90 : 166), static () => { })
    {
        (Name, m_IsAtTable) = ("CartButton", isAtTable);
        Add(m_Tiles = new PlaceTiles { IsInCorner = isAtTable });
        // Subscribe here and not in OnEnable, since a hidden cart must appear when the player reaches a level or a deal begins.
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Refresh();
    }

    protected override void OnClick()
    {
        var deals = DealManager.Instance.Deals;
        if (deals.Count > 1) m_Tiles.Open([.. deals.Select(deal => new Tile(deal, m_Tiles.Shut))]);
        else if (deals is [var only]) only.Open();
        else PopupManager.Instance.Show(new ShopVisit());
    }

    private void Refresh()
    {
        var deals = DealManager.Instance.Deals;
        if (deals.Count > 0 || DealManager.IsOpen && !m_IsAtTable) Show();
        else Hide();
        IsFree = deals.Any(static deal => deal.HasGift);
        // The plate shows how long the deal lasts that ends first.
        Plate = deals.Count == 0 ? Text.Key("CART")
            : Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(deals.Min(static deal => deal.EndsAt)));
        if (IsActiveInTree && Alpha > 0) DealManager.ReportEnds();
    }

    private sealed class Tile : Pressable
    {
        private readonly Deal m_Deal;
        private readonly Action m_Shut;

        public Tile(Deal deal, Action shut)
        {
            (m_Deal, m_Shut, Name, Size) = (deal, shut, "DealTile", new Vector2(PlaceTiles.TILE, 218));
            Add(new Image(DownloadManager.DrawingOf(deal.Picture, "icons/gift")) { Size = new Vector2(174, 122), Y = 48 });
            var name = ShopLooks.Words(deal.Name, TextLook.Gold, 24, PlaceTiles.TILE - 4, 50);
            // In one line, long names would run into each other.
            (name.Y, name.PrefersOneLine) = (-44, false);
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
