using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.GiftTrain;

public static class GiftTrainExhibits
{
    private static readonly (IReadOnlyList<Prize> Load, int Tickets, int Package)[] m_Wagons =
    [
        ([Prize.Chips(10_000)], 1, 0), ([Prize.BoardMoney(50), Prize.Item(ItemIds.SPIN_TOKEN)], 1, 0), ([Prize.Item(ItemIds.GOLDEN_CARD_PACK, 2)], 2, 1002),
        ([Prize.Item(ItemIds.SPIN_TOKEN)], 1, 0), ([Prize.Item(ItemIds.CLASSIC_CHEST)], 2, 0), ([Prize.Chips(1_000_000)], 3, 1003),
    ];

    private static readonly (int Id, string Type, string Name, string Picture)[] m_Things =
    [
        (ItemIds.GOLDEN_CARD_PACK, ItemTypes.CARD_PACK, "CARD_PACK_GOLDEN", "pack_golden"),
        (ItemIds.DIAMOND_CARD_PACK, ItemTypes.CARD_PACK, "CARD_PACK_DIAMOND", "pack_diamond"),
        (ItemIds.SPIN_TOKEN, ItemTypes.SPIN_TOKEN, "SPIN_TOKEN", "spin_token"),
        (ItemIds.CLASSIC_CHEST, ItemTypes.CHEST, "CHEST_CLASSIC", "chest_classic"), (ItemIds.GOLDEN_CHEST, ItemTypes.CHEST, "CHEST_GOLDEN", "chest_golden"),
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        ShopExhibits.Popup("RollingOffersPopup",
            ("First", static popups => Show(popups, 0)),
            ("Rolls on", static popups =>
            {
                var train = Show(popups, 0, progress: 2);
                popups.DelayedAction(() =>
                {
                    train.Offer.BonusMeter.CurrentProgress++;
                    train.Empty(train.Offer.FirstUnclaimed);
                }, 1.5f);
            }),
            ("Two gifts", static popups => Show(popups, 1)),
            ("Sold", static popups => Show(popups, 2)),
            ("All gifts", static popups => Show(popups, 5, level: 2)),
            ("Standing", static popups => Show(popups, 1, "Static6Tiles")),
            ("Empty", static popups => Show(popups, 6))),
    ];

    private static RollingOfferController Show(PopupLayer popups, int empty, string layout = "", int level = 0, int progress = 3)
    {
        RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList = [.. m_Things.Select(static thing => new ItemData
            {
                ItemId = thing.Id,
                Type = thing.Type,
                LanguageKeyName = thing.Name,
                ImageUrl = "art/items/" + thing.Picture,
            })],
            Inventory = [],
        });
        var train = new RollingOfferController(Train(empty, layout, level, progress));
        popups.Show(new TrainVisit(train));
        return train;
    }

    private static PromotionMessageData Train(int empty, string layout, int level, int progress) => new()
    {
        EndTime = TimeManager.Instance.GetLongServerTimeSeconds() + 41_048,
        RollingOffer = new()
        {
            Layout = layout,
            Look = layout.Length > 0 ? new() { TitleKey = "TRAIN_FULL", SubtitleKey = "TRAIN_FULL_NOTE", Colour = "LightBlue" } : new(),
            Offers = [.. m_Wagons.Select((wagon, i) => new OfferData
            {
                Index = i,
                Claimed = i < empty,
                Rewards = wagon.Load,
                BonusMeterTokenAmount = wagon.Tickets,
                PackageId = wagon.Package,
            })],
            BonusMeter = new()
            {
                CurrentProgress = progress,
                CurrentBonusMeterLevel = level,
                Targets = layout.Length > 0 ? [] :
                [
                    new() { Target = 4, Rewards = [Prize.Item(ItemIds.DIAMOND_CARD_PACK)] },
                    new() { Index = 1, Target = 8, Rewards = [Prize.Item(ItemIds.GOLDEN_CHEST)] },
                ],
            },
        },
    };
}
