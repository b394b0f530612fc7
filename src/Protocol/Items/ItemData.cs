using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Items;

/// <summary>A kind of item, as the catalogue describes it. The inventory says how many a player has.</summary>
public sealed class ItemData : HttpRecord
{
    public int ItemId;

    /// <summary>The item's type: one of <see cref="ItemTypes"/>.</summary>
    public string Type = "";

    /// <summary>The kind of appearance: one of <see cref="AppearanceTypes"/>; empty for other items.</summary>
    public string AppearanceType = "";

    /// <summary>The key of the item's name.</summary>
    public string LanguageKeyName = "";

    /// <summary>
    /// The key of a text about the item. The game has its own descriptions of chests and packs of cards, since other servers don't write theirs
    /// for players.
    /// </summary>
    public string Description = "";

    /// <summary>The key of the text about the item in offers. Empty if they don't describe it.</summary>
    public string PromoDescription = "";

    /// <summary>The key of a text about a chest whose contents are all surprises. Empty if its description says enough.</summary>
    public string LanguageKeyDescription = "";

    /// <summary>The address of the item's picture, such as <c>art/items/chest_classic</c>.</summary>
    public string ImageUrl = "";

    /// <summary>The name of the item's design in animations, such as "diamond" for a chest.</summary>
    public string AnimatedAssetIdentifier = "";

    /// <summary>
    /// For a club's chest, its metal and the numbers of metal and size, as in "GOLD_3_1". This game doesn't need it. Empty for other items.
    /// </summary>
    public string ItemAction = "";

    /// <summary>The colour of the light behind a chest, as six hexadecimal digits; empty for the usual one.</summary>
    public string TitleTopGradient = "";

    /// <summary>Whether the item is shown among the player's belongings even if they own none of it.</summary>
    public bool AlwaysInInventory;

    /// <summary>The price of the item. An appearance without a price is free for all players, and in nobody's inventory.</summary>
    public int ShopPriceValue;

    /// <summary>The currency of the price: 0 for chips, 1 for board money.</summary>
    public int ShopPriceType;

    /// <summary>Whether players can buy the item separately.</summary>
    public bool ShopActive;

    /// <summary>
    /// When the item is offered, in server seconds. Unless both times are set, it is always offered. At other times, pieces of the board,
    /// emoticons and stickers are hidden from players who don't own them, and deluxe dice while no pack of them is sold.
    /// </summary>
    public long VisibleStartTime, VisibleEndTime;

    public IReadOnlyList<Prize> ChestRewards = [];

    /// <summary>
    /// The prizes from which one is drawn for each prize of the type <see cref="Prize.RANDOM"/> in a chest. All lists together count as
    /// one.
    /// </summary>
    public IReadOnlyList<IReadOnlyList<Prize>> PrizePools = [];

    /// <summary>The cards that a pack can contain.</summary>
    public IReadOnlyList<PackCard> CardPackRewards = [];

    /// <summary>The number of the wheel that a token spins.</summary>
    public int SpinningWheelConfigId;

    /// <summary>The kind of deluxe dice to which a die belongs: the number of a configuration.</summary>
    public int PaidRollConfigId;

    /// <summary>What a pack from the merchant contains: chips or board money, as a type of <see cref="Prize"/>.</summary>
    public string CurrencyType = "";

    /// <summary>How much a pack from the merchant contains. For a club token, its points.</summary>
    public long Amount;

    /// <summary>
    /// The amounts that a pack contains for players up to certain levels, in ascending order. Players above the last of these levels get
    /// <see cref="Amount"/>.
    /// </summary>
    public IReadOnlyList<LevelCeiling> LevelCeilings = [];

    /// <summary>
    /// For a scratch coin, the highest prizes of its cards, in ascending order of the levels from which on they apply. Some servers send them
    /// like the contents of a pack of chips instead.
    /// </summary>
    public IReadOnlyList<ItemJackpot> Jackpots = [];

    /// <summary>Whether the merchant recommends the item.</summary>
    public bool BestValue;

    /// <summary>The numbers of the item's tags. The game data has their names.</summary>
    public IReadOnlyList<int> Tags = [];

    /// <summary>The names of the item's tags. Not sent: the game finds them by the numbers in <see cref="Tags"/>.</summary>
    public IReadOnlyList<string> TagNames = [];

    /// <summary>What the item costs, in its currency.</summary>
    public Prize Price => ShopPriceType == 0 ? Prize.Chips(ShopPriceValue) : Prize.BoardMoney(ShopPriceValue);

    /// <summary>Whether the item is offered only for a limited time.</summary>
    public bool IsLimited => VisibleStartTime != 0 && VisibleEndTime != 0;

    /// <summary>Whether the item is free for all players, so that nobody has to win or buy it.</summary>
    public bool IsEverybodys => Type == ItemTypes.APPEARANCE && ShopPriceValue < 1;

    /// <summary>The tag that all packs of cards of the same kind share; empty for items that aren't packs of cards.</summary>
    public string PackKind => Type != ItemTypes.CARD_PACK ? ""
        : HasTag(ItemTags.DIAMOND_CARD_PACK) ? ItemTags.DIAMOND_CARD_PACK
        : HasTag(ItemTags.GOLDEN_CARD_PACK) ? ItemTags.GOLDEN_CARD_PACK
        : ItemTags.CLASSIC_CARD_PACK;

    /// <summary>Returns how much a pack contains for a player of this level. Some servers send 0 for levels without an amount of their own.</summary>
    public long PayoutAt(int level) => LevelCeilings.FirstOrDefault(ceiling => level <= ceiling.Level)?.Payout is > 0 and var payout ? payout : Amount;

    /// <summary>Returns the highest prize that a player of this level can win with a scratch coin; null if it isn't known.</summary>
    public Prize? JackpotAt(int level) =>
        Jackpots.LastOrDefault(jackpot => jackpot.LevelFrom <= level)?.Prize ?? (PayoutAt(level) is > 0 and var chips ? Prize.Chips(chips) : null);

    /// <summary>Returns what a player of this level gets: for a pack from the merchant its chips or board money, otherwise the item itself.</summary>
    public Prize PrizeFor(int level, int amount = 1) =>
        Type == ItemTypes.CURRENCY_PACK ? new Prize(CurrencyType, PayoutAt(level)).Times(amount) : Prize.Item(ItemId, amount);

    /// <summary>Whether the item is offered at a time, given in server seconds.</summary>
    public bool IsVisibleAt(long now) => !IsLimited || now >= VisibleStartTime && now < VisibleEndTime;

    /// <summary>Returns the same chest with other contents.</summary>
    public ItemData Holding(IReadOnlyList<Prize> contents)
    {
        var other = (ItemData)MemberwiseClone();
        other.ChestRewards = contents;
        return other;
    }

    /// <summary>Returns the same item with its amount for players of a level, since not every client always looks at the ceilings.</summary>
    public ItemData At(int level)
    {
        var other = (ItemData)MemberwiseClone();
        other.Amount = PayoutAt(level);
        return other;
    }

    /// <summary>Returns the same item, offered only between two server seconds.</summary>
    public ItemData Between(long start, long end)
    {
        var other = (ItemData)MemberwiseClone();
        (other.VisibleStartTime, other.VisibleEndTime) = (start, end);
        return other;
    }

    public bool HasTag(string tag) => TagNames.Contains(tag, StringComparer.OrdinalIgnoreCase);

    protected override void Fields(JsonKeys keys)
    {
        ItemId = keys.Int("itemId", ItemId);
        Type = keys.Text("type", Type);
        AppearanceType = keys.Text("appearanceType", AppearanceType, unless: "");
        LanguageKeyName = keys.Text("languageKeyName", LanguageKeyName);
        Description = keys.Text("description", Description, unless: "");
        PromoDescription = keys.Text("promoDescriptionLanguageKey", PromoDescription, unless: "");
        LanguageKeyDescription = keys.Text("languageKeyDescription", LanguageKeyDescription, unless: "");
        ImageUrl = keys.Text("imageUrl", ImageUrl);
        AnimatedAssetIdentifier = keys.Text("animatedAssetIdentifier", AnimatedAssetIdentifier, unless: "");
        ItemAction = keys.Text("itemAction", ItemAction, unless: "");
        TitleTopGradient = keys.Text("titleTopGradient", TitleTopGradient, unless: "");
        AlwaysInInventory = keys.Bool("alwaysInInventory", AlwaysInInventory, unless: false);
        ShopPriceValue = keys.Int("shopPriceValue", ShopPriceValue, unless: 0);
        ShopPriceType = keys.Int("shopPriceType", ShopPriceType, unless: 0);
        ShopActive = keys.Bool("shopActive", ShopActive, unless: false);
        VisibleStartTime = keys.Long("visibleStartTime", VisibleStartTime, unless: 0);
        VisibleEndTime = keys.Long("visibleEndTime", VisibleEndTime, unless: 0);
        ChestRewards = keys.List("chestRewards", ChestRewards);
        PrizePools = keys.List("prizePools", PrizePools,
            static pool => (IReadOnlyList<Prize>)[.. pool.Objects().Select(Read<Prize>)],
            static pool => new JsonArray([.. pool.Select(static prize => prize.ToJson())]));
        CardPackRewards = keys.List("cardpackRewards", CardPackRewards);
        SpinningWheelConfigId = keys.Int("spinningWheelConfigId", SpinningWheelConfigId, unless: 0);
        PaidRollConfigId = keys.Int("paidRollConfigId", PaidRollConfigId, unless: 0);
        CurrencyType = keys.Text("currencyType", CurrencyType, unless: "");
        Amount = keys.Long("amount", Amount, unless: 0);
        LevelCeilings = keys.List("levelCeiling", LevelCeilings);
        Jackpots = keys.List("jackpots", Jackpots.Count > 0 ? Jackpots : null) ?? [];
        BestValue = keys.Bool("bestValue", BestValue, unless: false);
        Tags = keys.Ints("tags", Tags);
    }
}

/// <summary>A card that a pack can contain.</summary>
public sealed class PackCard : HttpRecord
{
    /// <summary>The card's number in the catalogue.</summary>
    public int Value;

    /// <summary>Whether the pack contains the card more often than others, because the card has one of the pack's colours.</summary>
    public bool IsLikely;

    protected override void Fields(JsonKeys keys)
    {
        Value = keys.Int("value", Value);
        IsLikely = keys.Bool("high_pool", IsLikely);
    }
}

/// <summary>The amount that a pack contains for players up to a level.</summary>
public sealed class LevelCeiling : HttpRecord
{
    public int Level;
    public long Payout;

    protected override void Fields(JsonKeys keys)
    {
        Level = int.CreateSaturating(keys.TextOfNumber("level", Level));
        Payout = keys.Long("payout", Payout);
    }
}

/// <summary>The highest prize of a scratch coin's cards for players from a level on.</summary>
public sealed class ItemJackpot : HttpRecord
{
    /// <summary>The type of a prize whose value is the number of an item.</summary>
    private const string CUSTOM = "custom";

    public int LevelFrom = 1;
    public Prize Prize = new();

    protected override void Fields(JsonKeys keys)
    {
        LevelFrom = keys.Int("levelFrom", LevelFrom);
        var type = keys.Text("jackpotType", Prize.Type == Prize.ITEM ? CUSTOM : Prize.Type);
        Prize = new(type == CUSTOM ? Prize.ITEM : type, keys.Long("jackpotValue", Prize.Value), keys.Int("jackpotAmount", Prize.Amount));
    }
}
