using System.Text.Json.Nodes;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Items;

/// <summary>One kind of thing, as the catalogue describes it. How many of it somebody owns stands elsewhere.</summary>
public sealed class ItemData : HttpRecord
{
    public int ItemId;

    /// <summary>One of <see cref="ItemTypes"/>.</summary>
    public string Type = "";

    /// <summary>One of <see cref="AppearanceTypes"/>, or empty.</summary>
    public string AppearanceType = "";

    /// <summary>Texts are keys.</summary>
    public string LanguageKeyName = "";
    public string Description = "";

    /// <summary>An address that <c>DownloadManager</c> knows, such as <c>art/items/chest_classic</c>.</summary>
    public string ImageUrl = "";

    /// <summary>The look of the figure that stands for the thing where it moves.</summary>
    public string AnimatedAssetIdentifier = "";

    /// <summary>Six hexadecimal digits: the light in which a chest of a hunt stands. Empty for the usual one.</summary>
    public string TitleTopGradient = "";

    /// <summary>Has its place among the belongings also when none is owned.</summary>
    public bool AlwaysInInventory;

    /// <summary>What a thing of this kind costs where it is sold. An appearance without a price is everybody's.</summary>
    public int ShopPriceValue;

    /// <summary>The thing can be bought singly, for board money.</summary>
    public bool ShopActive;

    public IReadOnlyList<Prize> ChestRewards = [];

    /// <summary>Of all in these one is drawn for each prize of the type <see cref="Prize.RANDOM"/>.</summary>
    public IReadOnlyList<IReadOnlyList<Prize>> PrizePools = [];

    /// <summary>The cards that may be in a pack.</summary>
    public IReadOnlyList<PackCard> CardPackRewards = [];

    /// <summary>Which wheel a token turns.</summary>
    public int SpinningWheelConfigId;

    /// <summary>What a pack of the merchant holds: a kind of <see cref="Prize"/>, and how much of it.</summary>
    public string CurrencyType = "";
    public long Amount;

    /// <summary>How much the chest holds for players up to a level, in ascending order. Above the last one it holds its plain amount.</summary>
    public IReadOnlyList<LevelCeiling> LevelCeilings = [];

    /// <summary>The merchant recommends it.</summary>
    public bool BestValue;

    /// <summary>Numbers of tags; their names come with the game data.</summary>
    public IReadOnlyList<int> Tags = [];

    /// <summary>Not sent: whoever holds the list of tags fills them in.</summary>
    public IReadOnlyList<string> TagNames = [];

    /// <summary>Nobody has to win or buy the thing.</summary>
    public bool IsEverybodys => Type == ItemTypes.APPEARANCE && ShopPriceValue < 1;

    /// <summary>The tag that a pack of cards shares with all packs of its kind. Empty for other things.</summary>
    public string PackKind => Type != ItemTypes.CARD_PACK ? ""
        : HasTag(ItemTags.DIAMOND_CARD_PACK) ? ItemTags.DIAMOND_CARD_PACK
        : HasTag(ItemTags.GOLDEN_CARD_PACK) ? ItemTags.GOLDEN_CARD_PACK
        : ItemTags.CLASSIC_CARD_PACK;

    /// <summary>What a pack holds for a player of this level.</summary>
    public long PayoutAt(int level) => LevelCeilings.FirstOrDefault(ceiling => level <= ceiling.Level)?.Payout ?? Amount;

    /// <summary>The same chest with other contents.</summary>
    public ItemData Holding(IReadOnlyList<Prize> contents)
    {
        var other = (ItemData)MemberwiseClone();
        other.ChestRewards = contents;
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
        ImageUrl = keys.Text("imageUrl", ImageUrl);
        AnimatedAssetIdentifier = keys.Text("animatedAssetIdentifier", AnimatedAssetIdentifier, unless: "");
        TitleTopGradient = keys.Text("titleTopGradient", TitleTopGradient, unless: "");
        AlwaysInInventory = keys.Bool("alwaysInInventory", AlwaysInInventory, unless: false);
        ShopPriceValue = keys.Int("shopPriceValue", ShopPriceValue, unless: 0);
        ShopActive = keys.Bool("shopActive", ShopActive, unless: false);
        ChestRewards = keys.List("chestRewards", ChestRewards);
        PrizePools = keys.List("prizePools", PrizePools,
            static pool => (IReadOnlyList<Prize>)[.. pool.EnumerateArray().Select(Read<Prize>)],
            static pool => new JsonArray([.. pool.Select(static prize => prize.ToJson())]));
        CardPackRewards = keys.List("cardpackRewards", CardPackRewards);
        SpinningWheelConfigId = keys.Int("spinningWheelConfigId", SpinningWheelConfigId, unless: 0);
        CurrencyType = keys.Text("currencyType", CurrencyType, unless: "");
        Amount = keys.Long("amount", Amount, unless: 0);
        LevelCeilings = keys.List("levelCeiling", LevelCeilings);
        BestValue = keys.Bool("bestValue", BestValue, unless: false);
        Tags = keys.Ints("tags", Tags);
    }
}

/// <summary>A card that may be in a pack.</summary>
public sealed class PackCard : HttpRecord
{
    /// <summary>The card's number in the catalogue.</summary>
    public int Value;

    /// <summary>The card is one of those for which players open such a pack.</summary>
    public bool IsLikely;

    protected override void Fields(JsonKeys keys)
    {
        Value = keys.Int("value", Value);
        IsLikely = keys.Bool("high_pool", IsLikely);
    }
}

/// <summary>What a pack pays up to a level.</summary>
public sealed class LevelCeiling : HttpRecord
{
    public int Level;
    public long Payout;

    protected override void Fields(JsonKeys keys)
    {
        // Written as a text.
        Level = int.TryParse(keys.Text("level", $"{Level}"), out var level) ? level : 0;
        Payout = keys.Long("payout", Payout);
    }
}
