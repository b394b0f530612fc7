using Quillfern.Protocol.Items;

namespace Quillfern.Server.Items;

/// <summary>The items that exist from the start. Their pictures are part of the client.</summary>
internal static class StarterItems
{
    /// <summary>The price of pieces that are sold, in board money.</summary>
    private const int PIECE_PRICE = 150;

    /// <summary>Rings that are won at event tables, which are open only on certain days.</summary>
    private static readonly string[] m_EventRings = ["fox", "lake", "moon"];

    private static readonly string[] m_Faces =
    [
        "nana", "captain", "amara", "kenji", "leyla", "raj", "pippa", "ivo", "sheep", "cat", "duck", "wolf",
        "redpanda", "raccoon", "piglet", "beaver", "badger", "owl", "bear", "squirrel", "mouse", "hare", "frog", "otter",
    ];

    /// <summary>Faces that players can only win in chests.</summary>
    private static readonly string[] m_RareFaces = ["badger", "squirrel", "hare"];

    private static readonly string[] m_Pieces = ["boot", "hat", "boat", "acorn", "mushroom", "snail", "key", "lantern", "teapot"];

    private static readonly string[] m_Rings = ["lantern", "acorn", "fern", "fox", "lake", "moon", "owl", "rose"];

    public static IReadOnlyList<ItemData> All { get; } =
    [
        .. m_Faces.Select(static (face, i) => Worn(
            ItemIds.AVATARS + i,
            AppearanceTypes.AVATAR,
            "AVATAR_" + (i + 1),
            $"avatars/avatar_{i + 1:00}_{face}",
            m_RareFaces.Contains(face),
            ItemTags.NON_CONSUMABLE)),
        .. m_Pieces.Select(static (piece, i) => Worn(
            ItemIds.TOKENS + i,
            AppearanceTypes.TOKEN,
            "TOKEN_" + piece.ToUpperInvariant(),
            $"tokens/{piece}",
            i >= ItemIds.FREE_TOKENS,
            [ItemTags.NON_CONSUMABLE, ItemTags.TOKEN, .. i < ItemIds.FREE_TOKENS ? Array.Empty<string>() : [ItemTags.TOKEN_REWARD]])),
        Piece(ItemIds.BELL, "bell"),
        Piece(ItemIds.DRUM, "drum", price: 0, ItemTags.TOKEN_COMMUNITY_REWARD),
        Piece(ItemIds.UMBRELLA, "umbrella", PIECE_PRICE),
        Piece(ItemIds.JAR, "jar", PIECE_PRICE, ItemTags.FIREFLY_WEEK),
        .. m_Rings.Select(static (ring, i) => Worn(
            ItemIds.RINGS + i,
            AppearanceTypes.RING,
            "RING_" + ring.ToUpperInvariant(),
            $"rings/ring_{ring}",
            isRare: true,
            m_EventRings.Contains(ring) ? [ItemTags.SPECIAL_RING] : [])),
        .. Chests.All,
        Pack(ItemIds.CLASSIC_CARD_PACK, "classic", ItemTags.CLASSIC_CARD_PACK),
        Pack(ItemIds.GOLDEN_CARD_PACK, "golden", ItemTags.GOLDEN_CARD_PACK),
        Pack(ItemIds.DIAMOND_CARD_PACK, "diamond", ItemTags.DIAMOND_CARD_PACK, ItemTags.MANSION_HUNT_REWARD_HIGHLIGHT),
        Pack(ItemIds.RIGGED_CARD_PACK, "classic", ItemTags.CLASSIC_CARD_PACK, ItemTags.RIGGED_CARD_PACK),
        Dice(ItemIds.JADE_DICE, 1, "jade"),
        Dice(ItemIds.AMBER_DICE, 2, "amber"),
        Dice(ItemIds.RUBY_DICE, 3, "ruby"),
        Dice(ItemIds.MOONSTONE_DICE, 4, "moonstone", ItemTags.FIREFLY_WEEK),
        Coin(ItemIds.CLASSIC_SCRATCH_COIN, "classic", ItemTags.CLASSIC_SCRATCH_COIN),
        Coin(ItemIds.GOLD_SCRATCH_COIN, "gold", ItemTags.GOLD_SCRATCH_COIN),
        Coin(ItemIds.DIAMOND_SCRATCH_COIN, "diamond", ItemTags.DIAMOND_SCRATCH_COIN),
        Coin(ItemIds.RUBY_SCRATCH_COIN, "ruby", ItemTags.RUBY_SCRATCH_COIN),
        Coin(ItemIds.MOON_SCRATCH_COIN, "moon", ItemTags.MOON_SCRATCH_COIN),
        Token(ItemIds.SPIN_TOKEN, "SPIN_TOKEN", "SPIN_TOKEN_INFORMATION_TEXT"),
        Token(ItemIds.GOLDEN_SPIN_TOKEN, "GOLDEN_SPIN_TOKEN", "INFO_GOLDEN_SPIN_TOKEN"),
        Consumable(ItemIds.HOUSE_KEY, "HOUSE_KEY", "house_key", ItemTags.HOUSE_KEY),
        Consumable(ItemIds.VAULT_KEY, "VAULT_KEY", "vault_key", ItemTags.VAULT_KEY),
        Consumable(ItemIds.SIT_N_GO_TICKET, "TICKET_SITNGO", "ticket_sitngo", ItemTags.TICKET),
        Consumable(ItemIds.SPIN_AND_PLAY_TICKET, "TICKET_SPIN", "ticket_spin", ItemTags.TICKET),
        Consumable(ItemIds.ACORN_TICKET, "TICKET_ACORN", "ticket_acorn", ItemTags.TICKET),
        Consumable(ItemIds.COMMUNITY_POINTS_TOKEN, "CLUB_TOKEN", "club_token", ItemTags.COMMUNITY_POINTS_TOKEN),
        Consumable(ItemIds.XP_BOOSTER, "XP_BOOSTER", "booster_xp", ItemTags.XP_BOOSTER),
        Consumable(ItemIds.COMMUNITY_BOOSTER, "CLUB_BOOSTER", "booster_club", ItemTags.COMMUNITY_BOOSTER),
        Consumable(ItemIds.LEAGUE_BOOSTER, "LEAGUE_BOOSTER", "booster_league", ItemTags.LEAGUE_BOOSTER),
    ];

    private static ItemData Worn(int id, string kind, string name, string picture, bool isRare, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.APPEARANCE,
        AppearanceType = kind,
        LanguageKeyName = name,
        ImageUrl = $"art/{picture}",
        ShopPriceValue = isRare ? 1 : 0,
        TagNames = tags,
    };

    /// <summary>Creates a piece for the board that isn't free for all players.</summary>
    /// <param name="price">The price in board money, or 0 if the piece must be won.</param>
    private static ItemData Piece(int id, string look, int price = 0, params string[] tags)
    {
        var piece = Worn(id, AppearanceTypes.TOKEN, "TOKEN_" + look.ToUpperInvariant(), $"tokens/{look}", isRare: true,
            [ItemTags.NON_CONSUMABLE, ItemTags.TOKEN, .. tags]);
        if (price > 0) (piece.ShopPriceValue, piece.ShopPriceType, piece.ShopActive) = (price, 1, true);
        return piece;
    }

    private static ItemData Pack(int id, string look, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.CARD_PACK,
        LanguageKeyName = "CARD_PACK_" + look.ToUpperInvariant(),
        Description = "INFO_CARD_PACK",
        ImageUrl = $"art/items/pack_{look}",
        AnimatedAssetIdentifier = look,
        AlwaysInInventory = !tags.Contains(ItemTags.RIGGED_CARD_PACK),
        TagNames = tags,
    };

    private static ItemData Dice(int id, int config, string look, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.PAID_ROLL,
        PaidRollConfigId = config,
        LanguageKeyName = "DICE_" + look.ToUpperInvariant(),
        Description = "PAID_DICE_ROLL_INFORMATION_TEXT",
        ImageUrl = $"art/items/die_{look}",
        AlwaysInInventory = !tags.Contains(ItemTags.FIREFLY_WEEK),
        TagNames = tags,
    };

    private static ItemData Coin(int id, string look, string tag) => new()
    {
        ItemId = id,
        Type = ItemTypes.SCRATCH_COIN,
        LanguageKeyName = "SCRATCH_COIN_" + look.ToUpperInvariant(),
        Description = "SCRATCH_CARD_INFORMATION_TEXT",
        ImageUrl = $"art/scratch/coin_{look}",
        AlwaysInInventory = id != ItemIds.MOON_SCRATCH_COIN,
        TagNames = [tag],
    };

    private static ItemData Token(int id, string name, string description) => new()
    {
        ItemId = id,
        Type = ItemTypes.SPIN_TOKEN,
        LanguageKeyName = name,
        Description = description,
        ImageUrl = "art/items/spin_token",
        AlwaysInInventory = id == ItemIds.SPIN_TOKEN,
    };

    private static ItemData Consumable(int id, string name, string picture, params string[] tags) => new()
    {
        ItemId = id,
        Type = ItemTypes.CONSUMABLE,
        LanguageKeyName = name,
        Description = "INFO_" + name,
        ImageUrl = $"art/items/{picture}",
        TagNames = [ItemTags.AVAILABLE_IN_INVENTORY, .. tags],
    };
}
