using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Boardwalk;

/// <summary>One tile of the ring.</summary>
public sealed class BoardwalkTileData : HttpRecord
{
    /// <summary>The tile's place on the ring.</summary>
    public int Index = -1;

    /// <summary>By which upgrades name it.</summary>
    public int ID = -1;

    /// <summary>The card that upgrades it.</summary>
    public int ItemID = -1;
    public BoardwalkTileType Type;
    public BoardwalkStreetColor Color = BoardwalkStreetColor.None;

    /// <summary>The key of its name.</summary>
    public string LanguageKey = "";
    public IReadOnlyList<BoardwalkTileLevelData> Levels = [];

    /// <summary>How far the player has built the tile. Stands elsewhere in the game data.</summary>
    public int Level { get; private set; }

    public bool IsMaxLevel => Level >= Levels.Count - 1;

    /// <summary>Landing pays this, and the next level costs that. Null for a tile that has neither.</summary>
    public BoardwalkTileLevelData? Current => Levels.Count == 0 ? null : Levels[Math.Clamp(Level, 0, Levels.Count - 1)];

    public void SetLevel(int level) => Level = level;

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
