/*
 * Feeds records with messages whose keys, number formats or omissions differ from the usual ones
 * and checks the values that come out. Two tables pair the text of a message with a delegate that
 * reads it, and the theories parse the text, run the delegate and compare. The first table covers
 * whole messages, the second the forms of a prize. The last test sends a roll of dice through the
 * socket records instead.
 */
using System.Text.Json;
using Quillfern.Protocol.FreeBonus;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.ScratchCards;
using Quillfern.Protocol.Shop;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Vault;

namespace Quillfern.Protocol.Tests.Http;

/// <summary>Other servers and clients may leave out or name differently what this game's own ones send.</summary>
public sealed class OtherServersTests
{
    /// <summary>Messages as others send them, how they are read, and the values that matter.</summary>
    public static TheoryData<string, Func<JsonElement, object?>, object?> Messages => new()
    {
        {
            """{"cmd":"BreakPiggyBank","chips":2500,"piggyBankValue":0,"piggyBankMax":3000.9,"level":2}""",
            static json => HttpRecord.Read<VaultOpenedData>(json) is var opened ? (opened.ReceivedChips, opened.Vault.MaxValue, opened.Vault.Level) : null,
            (2_500L, 3_000L, 2)
        },
        {
            """{"bonusCollectList":[{"startTime":"7","endTime":"9"},{"startTime":7,"endTime":8}]}""",
            static json => string.Join(' ', HttpRecord.Read<FreeBonusData>(json).Bonuses.Select(static bonus => bonus.EndTime)),
            "9 8"
        },
        { """{"cmd":"UseItem"}""", static json => HttpRecord.Read<ItemUsed>(json).Result, true },
        { """{"cmd":"UseScratchCoin","result":true,"amountOpened":1}""", static json => HttpRecord.Read<ScratchCoinUsed>(json).Success, true },
        {
            """
            {"jackpots":[{"levelFrom":1,"jackpotType":"chips","jackpotValue":500},
            {"levelFrom":10,"jackpotType":"custom","jackpotValue":3101,"jackpotAmount":2}]}
            """,
            static json => HttpRecord.Read<ItemData>(json) is var coin
                ? (coin.JackpotAt(9)!.Value, coin.JackpotAt(15)!.Type, coin.JackpotAt(15)!.Value, coin.JackpotAt(15)!.Amount) : null,
            (500L, "item", 3_101L, 2)
        },
        {
            """{"currentBonusMeterLevel":0,"currentProgress":4,"bonusMeterTargets":[{"target":4,"index":0,"claimed":true}]}""",
            static json => HttpRecord.Read<BonusMeterData>(json) is var meter ? (meter.Current, meter.IsClaimable) : null,
            ((BonusMeterTargetData?)null, false)
        },
        {
            """
            {"type":"personalStampCard","achievementId":44,"image":"7401","progress":5,
            "levels":[{"level":1,"target":5,"rewards":[{"type":"chips","value":500},{"type":"item","value":3202}]}]}
            """,
            static json => StampCardData.Of(HttpRecord.Read<AchievementData>(json)) is var card
                ? (card.AchievementId, card.IsClaimable, card.Reward.Value, card.Reward.Amount) : null,
            (44, true, 3_202L, 1)
        },
        {
            """{"type":"personalStampCard","achievementId":44,"progress":5,"levels":[{"level":1,"target":2000000000}]}""",
            static json => StampCardData.Of(HttpRecord.Read<AchievementData>(json)).IsEligible,
            false
        },
        {
            """{"panelType":"DIRECT_PURCHASE","packages":["1204"],"rollingOfferId":0,"limitedAmount":null}""",
            static json => HttpRecord.Read<PromotionMessageData>(json) is var deal ? (deal.PackageId, deal.RollingOffer, deal.LimitedAmount) : null,
            (1_204, (RollingOfferData?)null, (LimitedAmountTheme?)null)
        },
        {
            """{"packageId":1204,"itemList":[7001,7001],"itemListWithAmounts":[]}""",
            static json => HttpRecord.Read<PackageData>(json).Contents(
                static item => new() { ItemId = (int)item, Type = ItemTypes.CURRENCY_PACK, Amount = 500, LevelCeilings = [new() { Level = 9 }] }, level: 4)
                .Sum(static prize => prize.Value),
            1_000L
        },
        {
            """{"state":1,"package_id":"1003","sku":"chipspack03","platform":"Android","receipt_data":"","details":"","source":2}""",
            static json => HttpRecord.Read<LogPayment>(json) is var payment ? (payment.PackageId, payment.Reference) : null,
            (1_003, "")
        },
    };

    /// <summary>
    /// Expected values are compared as objects, so the element types of a tuple have to match as
    /// well: 2_500L for a long, plain 2 for an int. Among the rules checked here: 3000.9 is cut to
    /// 3000, a missing result counts as success, and a jackpot of type custom is read as item. A
    /// claimed target leaves the meter without a current one. A stamp card with several rewards
    /// shows the item and not the chips, and a rolling offer with the id 0 is no offer. An item
    /// listed twice in a package counts twice, 500 + 500 = 1000.
    /// </summary>
    [Theory]
    [MemberData(nameof(Messages))]
    public void A_message_of_another_program_is_understood(string sent, Func<JsonElement, object?> read, object? expected) =>
        Assert.Equal(expected, read(JsonText.Parse(sent)));

    /// <summary>Prizes in the different forms in which servers send them.</summary>
    public static TheoryData<string, Func<JsonElement, Prize?>> Prizes => new()
    {
        { """{"type":"TYPE","value":500,"amount":AMOUNT}""", HttpRecord.Read<Prize> },
        { """{"type":"TYPE","value":"500","amount":AMOUNT}""", static json => HttpRecord.Read<ScratchCardValue>(json).Prize },
        { """{"rewardType":"TYPE","rewardValue":500,"rewardAmount":AMOUNT}""", static json => HttpRecord.Read<NotificationGameDetails>(json).Gift },
        {
            """{"jackpots":[{"jackpotType":"TYPE","jackpotValue":500,"jackpotAmount":AMOUNT}]}""",
            static json => HttpRecord.Read<ItemData>(json).JackpotAt(1)
        },
    };

    /// <summary>
    /// Each form of a prize has to give the same result, whether its keys are plain or prefixed and
    /// whether the value is a number or a string. The jackpot in the last form has no levelFrom and
    /// still applies at level 1.
    /// </summary>
    [Theory]
    [MemberData(nameof(Prizes))]
    public void Only_items_and_random_gifts_are_counted(string sent, Func<JsonElement, Prize?> read)
    {
        // The tuples hold the type, the amount sent and the amount expected. Chips, gold and xp
        // come out as 1 whether 0, 3 or 500 was sent, because their value already says how much
        // there is. Only item and random keep the 3.
        foreach (var (type, amount, counted) in ((string, int, int)[])[("chips", 0, 1), ("gold", 500, 1), ("xp", 3, 1), ("item", 3, 3), ("random", 3, 3)])
        {
            // Replace is case-sensitive, so keys such as type and rewardAmount stay as they are.
            // AMOUNT stands without quotes in the text and therefore becomes a JSON number.
            var prize = read(JsonText.Parse(sent.Replace("TYPE", type).Replace("AMOUNT", $"{amount}")))!;
            Assert.Equal((type, 500, counted), (prize.Type, prize.Value, prize.Amount));
        }
        var pack = new ItemData { ItemId = 7, Type = ItemTypes.CURRENCY_PACK, CurrencyType = Prize.CHIPS, Amount = 500 };
        // Three packs of 500 chips are one prize of 1500, not three prizes of 500. The
        // multiplication goes into the value, so the amount stays 1.
        Assert.Equal((1_500, 1), pack.PrizeFor(level: 1, amount: 3) is var three ? (three.Value, three.Amount) : default);
    }

    [Fact]
    public void A_roll_of_dice_is_sent_with_an_array_of_ints_and_read_with_other_names()
    {
        var sent = new LuckyDiceRoll { success = true, rolls = [2, 2, 5] }.ToSocketObject();
        // The wire has a separate type for arrays of ints, and the rolls have to use it instead of
        // a general array of typed elements.
        Assert.Equal(WireType.Ints, sent.TypeOf("rolls"));
        Assert.Equal([2, 2, 5], SocketRecord.Read<LuckyDiceRoll>(sent).rolls);
        // Here success and result contradict each other, and result wins. The text under error
        // becomes the message, and a single roll is accepted.
        var other = SocketRecord.Read<LuckyDiceRoll>(SocketObject.FromJson("""{"success":false,"result":true,"error":"invalid_bet","rolls":[1]}"""));
        Assert.Equal((true, "invalid_bet", 1), (other.success, other.message, other.rolls[0]));
    }
}
