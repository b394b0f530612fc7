using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>A tile of the ring.</summary>
public sealed class BoardwalkTileData : HttpRecord
{
    /// <summary>The tile's place on the ring.</summary>
    public int Index = -1;

    /// <summary>The tile's number in requests to upgrade it.</summary>
    public int ID = -1;

    /// <summary>The number of the card that is needed to upgrade the tile.</summary>
    public int ItemID = -1;
    public BoardwalkTileType Type;
    public BoardwalkStreetColor Color = BoardwalkStreetColor.None;

    /// <summary>The key of the tile's name.</summary>
    public string LanguageKey = "";
    public IReadOnlyList<BoardwalkTileLevelData> Levels = [];

    /// <summary>
    /// How many times the player has upgraded the tile. Not sent with the tile: the game data has this in <see cref="PlayerBoard"/>.
    /// </summary>
    public int Level { get; private set; }

    public bool IsMaxLevel => Level >= Levels.Count - 1;

    /// <summary>What landing on the tile pays at its level, and what the next level costs. Null for a tile that has neither.</summary>
    public BoardwalkTileLevelData? Current => Levels.Count == 0 ? null : Levels[Math.Clamp(Level, 0, Levels.Count - 1)];

    /// <summary>Sets the level, but at most to the highest one that the tile has.</summary>
    public void SetLevel(int level) => Level = Math.Clamp(level, 0, Math.Max(0, Levels.Count - 1));

    protected override void Fields(JsonKeys keys)
    {
        Index = keys.Int("order", Index);
        ID = keys.Int("id", ID);
        ItemID = keys.Int("itemId", ItemID);
        Type = BoardwalkConverter.ConvertTileType(keys.Text("type", BoardwalkConverter.WordOf(Type)));
        Color = BoardwalkConverter.ConvertTileColor(keys.Text("color", BoardwalkConverter.WordOf(Color)));
        LanguageKey = keys.Text("languageKeyName", LanguageKey);
        Levels = [.. keys.List("levels", Levels).OrderBy(static level => level.Level)];
    }
}

/// <summary>What a tile pays at one level, and what the next one costs.</summary>
public sealed class BoardwalkTileLevelData : HttpRecord
{
    public int Level = -1;
    public int CardsRequired = -1;
    public long UpgradePrice = -1;
    public string UpgradePriceCurrency = "";
    public long Reward = -1;
    public string RewardCurrency = "";

    protected override void Fields(JsonKeys keys)
    {
        Level = keys.Int("level", Level);
        CardsRequired = keys.Int("cardsRequired", CardsRequired);
        UpgradePrice = keys.Long("upgradePrice", UpgradePrice);
        UpgradePriceCurrency = keys.Text("upgradePriceCurrency", UpgradePriceCurrency);
        Reward = keys.Long("rewardValue", Reward);
        RewardCurrency = keys.Text("rewardType", RewardCurrency);
    }
}
