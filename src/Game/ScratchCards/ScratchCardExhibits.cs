using System.Numerics;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;

namespace Quillfern.Game.ScratchCards;

public static class ScratchCardExhibits
{
    private static readonly (int Sign, long Prize, int Weight)[] m_Fields =
        [(3, 25_000, 0), (0, 5_000, 5), (4, 1_000, 0), (5, 100_000, 0), (6, 2_000, 0), (0, 5_000, 5), (7, 10_000, 0), (8, 1_000, 0), (9, 50_000, 0)];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("ScratchCardPopup", Desk,
            new ExhibitState("Half", static node =>
            {
                var foil = node.Find<Foil>().Single();
                ReadOnlySpan<Vector2> line = [new(-390, 300), new(-210, 230), new(-390, 170), new(-200, 100), new(-390, 30), new(-190, -40),
                    new(-380, -110), new(40, 180), new(90, 300)];
                for (var i = 1; i < line.Length; i++) foil.Scratch(line[i - 1], line[i]);
            }),
            new ExhibitState("Won", static node => node.AddComponent(new RunOnStart(() => ((ScratchDesk)node).Finish())))),
        new("ScratchCardPreview", static () => new ScratchCardLarge(
            new ItemData { ImageUrl = "art/scratch/coin_gold", Jackpots = [new() { Prize = Prize.Chips(500_000) }] }, static () => { })),
        new("ScratchCardShopPopup", static () => Kiosk("classic", "gold", "diamond", "ruby"),
            new ExhibitState("Weekend", static node =>
            {
                node.Clear();
                node.Add(Kiosk("classic", "gold", "diamond", "ruby", "moon"));
            }),
            new ExhibitState("Help", static node =>
            {
                DataPairManager.Instance.Init([new(HelpshiftPage.KEY, """[{"id":"scratch_cards_faq"}]""")]);
                node.AddComponent(new RunOnStart(() => ((Pressable)node.Find("KioskHelp")!).Press()));
            })),
    ];

    /// <summary>Creates the kiosk with cards of these looks. The card with the look "moon" is sold for a limited time.</summary>
    private static ScratchKiosk Kiosk(params string[] looks)
    {
        ShopExhibits.FillShelves();
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList =
            [
                .. looks.Select(static (look, i) => new ItemData
                {
                    ItemId = ItemIds.CLASSIC_SCRATCH_COIN + i,
                    Type = ItemTypes.SCRATCH_COIN,
                    ImageUrl = "art/scratch/coin_" + look,
                    Jackpots = [new() { Prize = Prize.Chips(look == "moon" ? 1_000_000 : 100_000 * (long)Math.Pow(5, i)) }],
                }),
            ],
            Inventory = [new() { ItemId = ItemIds.CLASSIC_SCRATCH_COIN, Amount = 2 }],
        });
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        ScratchCardManager.Instance.Apply(new ScratchCardShopData
        {
            ShopItems = [.. looks.Select((look, i) =>
                look == "moon" ? new ScratchCardShopItemData { CoinItem = ItemIds.MOON_SCRATCH_COIN, StartTime = now - 1, EndTime = now + 100_000 }
                : new() { CoinItem = ItemIds.CLASSIC_SCRATCH_COIN + i, OrderIndex = i + 1 })],
            ShopBanners =
                [new() { BannerText = "MOON_CARDS", MiddleLogoImage = "art/scratch/coin_moon", ScratchCardShopBannerId = 2, EndTime = now + 100_000 }],
        });
        return new ScratchKiosk(static () => { });
    }

    private static ScratchDesk Desk()
    {
        var coin = new ItemData { ItemId = ItemIds.CLASSIC_SCRATCH_COIN, ImageUrl = "art/scratch/coin_classic" };
        var pack = new ItemData { ItemId = ItemIds.CLASSIC_CARD_PACK, LanguageKeyName = "CARD_PACK_CLASSIC", ImageUrl = "art/items/pack_classic" };
        ItemManager.Instance.Apply(new ItemsResult { ItemList = [pack], Inventory = [new() { ItemId = coin.ItemId, Amount = 2 }] });
        RewardType.Add(Prize.ITEM, ItemsFeature.LookOf);
        var won = Prize.Item(pack.ItemId);
        var used = new ScratchCoinUsed
        {
            Success = true,
            Jackpot = Prize.Chips(100_000),
            WinThresholds = [10, 25, 100],
            ScratchedCards =
            [
                new()
                {
                    LuckyNumbers =
                    [
                        new() { Id = 0, Reward = Prize.Chips(10_000), WinWeightValue = 1 }, new() { Id = 1, Reward = won, WinWeightValue = 1 },
                        new() { Id = 2 },
                    ],
                    Numbers = [.. m_Fields.Select((field, i) => i switch
                    {
                        2 => new ScratchNumber { Id = 1, Field = won, WinWeightValue = 5 },
                        4 => new ScratchNumber { Id = field.Sign, Field = Prize.BoardMoney(10) },
                        _ => new ScratchNumber { Id = field.Sign, Field = Prize.Chips(field.Prize), WinWeightValue = field.Weight },
                    })],
                },
            ],
        };
        return new ScratchDesk(new(coin, used, [Reward.Preview(Prize.Chips(10_000)), Reward.Preview(won)]), static () => { });
    }
}
