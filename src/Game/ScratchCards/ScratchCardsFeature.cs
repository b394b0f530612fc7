using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase;
using Quillfern.GameBase.Hud.Places;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.ScratchCards;

/// <summary>Scratch cards with prizes. Each costs a coin.</summary>
public sealed class ScratchCardsFeature : Feature
{
    public override void Begin()
    {
        _ = ScratchCardManager.Instance;
        ShopManager.Instance.SideDoors.Add(new(
            "ScratchCardsButton",
            "scratch/coin_classic",
            Text.By(static () => Text.Key(ScratchCardManager.Instance.Banner?.BannerText ?? "SCRATCH_CARDS").Value),
            static () => ScratchCardManager.IsAvailable && ScratchCardManager.Instance.ShopItems.Count > 0,
            ScratchCardManager.OpenKiosk)
        {
            Limited = static () => ScratchCardManager.Instance.ShortestLimited is { } card
                ? ($"scratch/coin_{ScratchCardManager.LookOf(ItemManager.Instance.GetItemData(card.CoinItem)!)}", card.EndTime)
                : null,
        });
        ItemAction.Uses[ItemTypes.SCRATCH_COIN] = new(Text.Key("SCRATCH_NOW"), static coin => ScratchCardManager.Instance.Use(coin))
        { IsOpen = static () => ScratchCardManager.IsAvailable };
        ItemAction.Sources[ItemTypes.SCRATCH_COIN] = new(Text.Key("TO_THE_KIOSK"), static _ =>
        {
            ScratchCardManager.OpenKiosk();
            return Task.CompletedTask;
        })
        { IsOpen = static () => ScratchCardManager.IsAvailable };
        Destinations.Add("show_scratch_card_upsell", ScratchCardManager.OpenKiosk, static () => ScratchCardManager.IsAvailable);
    }

    public override IEnumerable<Handout> ForTheBroke => ScratchCardManager.IsAvailable
        ? ItemManager.Instance.GetAllItemsByType(ItemTypes.SCRATCH_COIN)
            .Where(static coin => InventoryManager.Instance.GetInventoryAmount(coin.ItemId) > 0)
            .Select(static coin => new Handout(Text.Key("SCRATCH_NOW"), 0, () => _ = ScratchCardManager.Instance.Use(coin))
            { Gift = Text.Key(coin.LanguageKeyName) })
        : [];

    public override IReadOnlyList<Exhibit> Exhibits => ScratchCardExhibits.All;
}
