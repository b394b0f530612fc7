using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Missions;

/// <summary>
/// The points that a player has earned in a list of missions, and the chests that they bring. The number of this record stays the same from
/// one day or week to the next.
/// </summary>
public sealed class AchievementData : HttpRecord
{
    /// <summary>The name of the list of achievements in the game data, to which several features add theirs.</summary>
    public const string LIST = "achievementList";

    public int AchievementId;

    /// <summary>The list to which the points belong: one of <see cref="MissionTypes"/>.</summary>
    public string Type = "";

    /// <summary>What the player has to do, such as "connectWithEmail". Empty if the type says it.</summary>
    public string Keyword = "";

    /// <summary>The number of the picture, as a text. Empty if clients need none.</summary>
    public string Image = "";

    /// <summary>For a ring or a ticket: the locations whose cups count towards it.</summary>
    public IReadOnlyList<int> Locations = [];

    /// <summary>The player's points.</summary>
    public long Progress;

    /// <summary>When the points expire, in server seconds. 0 for rings and tickets: cups that were won for them count for ever.</summary>
    public long EndTime;

    public IReadOnlyList<AchievementLevelData> Levels = [];

    /// <summary>
    /// The lowest level that the player has reached but not claimed yet. The next claim opens the chest of this level. Not for hunts, whose
    /// targets aren't totals.
    /// </summary>
    public AchievementLevelData? Claimable => Levels.FirstOrDefault(level => !level.Claimed && Progress >= level.Target);

    protected override void Fields(JsonKeys keys)
    {
        AchievementId = keys.Int("achievementId", AchievementId);
        Type = keys.Text("type", Type);
        Keyword = keys.Text("keyword", Keyword, unless: "");
        Image = keys.Text("image", Image, unless: "");
        Locations = keys.Ints("locations", Locations);
        Progress = keys.Long("progress", Progress);
        EndTime = keys.Long("endTime", EndTime);
        Levels = keys.List("levels", Levels);
    }
}

/// <summary>A chest, and the number of points for which players get it.</summary>
public sealed class AchievementLevelData : HttpRecord
{
    /// <summary>The number of the level, from 1 on.</summary>
    public int Level;
    public string Title = "";
    public long PreviousLevelTarget;

    /// <summary>The points that the chest needs in all. In hunts, the points that it needs since the level before.</summary>
    public long Target;
    public long BuyGoldValue;
    public bool Claimed;
    public int Image;
    public IReadOnlyList<int> Tags = [];
    public IReadOnlyList<Prize> Rewards = [];

    /// <summary>
    /// How the chest looks if its rewards aren't one chest of the catalogue, as in <see cref="Items.ItemData"/>. Empty for the usual look.
    /// </summary>
    public string AnimatedAssetIdentifier = "", TitleTopGradient = "";

    /// <summary>The number of the item that is the reward; 0 if there is none.</summary>
    public int ItemReward => (int)(Rewards.FirstOrDefault(static reward => reward.Type == Prize.ITEM)?.Value ?? 0);

    protected override void Fields(JsonKeys keys)
    {
        Level = keys.Int("level", Level);
        Title = keys.Text("title", keys.Text("languageKeyTitle", Title, unless: ""));
        PreviousLevelTarget = keys.Long("previousLevelTarget", PreviousLevelTarget);
        Target = keys.Long("target", Target);
        BuyGoldValue = keys.Long("buyGoldValue", BuyGoldValue);
        Claimed = keys.Bool("claimed", Claimed);
        Image = keys.Int("image", Image);
        Tags = keys.Ints("tags", Tags);
        Rewards = keys.List("rewards", Rewards);
        AnimatedAssetIdentifier = keys.Text("animatedAssetIdentifier", AnimatedAssetIdentifier, unless: "");
        TitleTopGradient = keys.Text("titleTopGradient", TitleTopGradient, unless: "");
    }
}
