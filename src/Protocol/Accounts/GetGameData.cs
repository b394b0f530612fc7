using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Accounts;

/// <summary>Asks for the player's own data after the log-in.</summary>
public sealed class GetGameData : HttpRequest<GameDataResult>
{
    public string Language = "";
    public string DeviceLanguage = "";

    public override string Path => "config/get-game-data";
    public override Delivery Delivery { get; } = new() { RetriesAfterTimeOut = 3 };

    protected override void Fields(JsonKeys keys)
    {
        Language = keys.Text("language", Language);
        DeviceLanguage = keys.Text("deviceLanguage", DeviceLanguage);
    }
}

/// <summary>
/// The large answer after the log-in. The fields below are those that the whole game needs; each feature reads its own part from
/// <see cref="All"/>.
/// </summary>
public sealed class GameDataResult : HttpResult
{
    public JsonElement All;
    public OwnPlayer? Player;

    /// <summary>What each level needs and pays, from level 1 on. Null if the levels that the game knows are still valid.</summary>
    public IReadOnlyList<LevelData>? Levels;
    public IReadOnlyList<OpenTable> Tables = [];

    /// <summary>
    /// Keys of the texts that tell the player which seats they have lost while they were away: see <see cref="Protocol.Tables.LostSeats"/>.
    /// Each loss is reported only once.
    /// </summary>
    public IReadOnlyList<string> LostSeats = [];
    public OwnStatistics? Statistics;
    public GameStatistics? GameStatistics;

    public override string Name => "GetGameData";

    protected override void Fields(JsonKeys keys)
    {
        All = keys.All;
        Player = keys.Record(OwnPlayer.KEY, Player);
        Levels = keys.List("levelList", Levels);
        Tables = keys.List("userMultiPlayerRoomInfo", Tables);
        LostSeats = keys.Texts("lostSeats", LostSeats);
        Statistics = keys.Record("pokerStats", Statistics);
        GameStatistics = keys.Record("gameStats", GameStatistics);
    }

    /// <summary>
    /// Refuses an answer without the player's data, since the player would seem to own nothing. A list of running tables that can't be read
    /// is refused, too. If it counted as empty, the player would stay in the lobby although they still sit at a table. An entry that is null
    /// stands for no table.
    /// </summary>
    protected override void Check()
    {
        var tables = All.Member("userMultiPlayerRoomInfo");
        var areClear = !All.Has("userMultiPlayerRoomInfo") || tables.ValueKind == JsonValueKind.Array
            && tables.EnumerateArray().Count(static table => table.ValueKind != JsonValueKind.Null) == Tables.Count;
        if (Player is null || !areClear) throw new JsonException("The player or their running tables can't be read.");
    }
}

/// <summary>What the whole game has to know about its own player.</summary>
public sealed class OwnPlayer : HttpRecord
{
    /// <summary>The name of the part about the player, in the game data and in profiles. Features add their own members to it.</summary>
    public const string KEY = "user";

    /// <summary>The name of the member for <see cref="IsDeveloper"/>, which is 1 or 0.</summary>
    public const string IS_DEVELOPER = "isDeveloper";

    public string Nickname = "";
    public int Level;

    /// <summary>The highest level for which the player has read what it unlocks; 0 if the server doesn't store this.</summary>
    public int ToldLevel;

    /// <summary>The experience that the player has gained since they reached their level.</summary>
    public long Xp;

    /// <summary>The balance, for servers that don't send <see cref="Balance"/>, and for games that don't read it.</summary>
    public long Chips, BoardMoney;

    /// <summary>Whether the game shows the tools of its developers.</summary>
    public bool IsDeveloper;

    /// <summary>When the account was made, in server seconds.</summary>
    public long CreatedAt;

    /// <summary>The country where the player lives, as two lower-case letters; empty if unknown.</summary>
    public string Country = "";

    protected override void Fields(JsonKeys keys)
    {
        Nickname = keys.Name("nickname", Nickname);
        Level = keys.Int("level", Level);
        ToldLevel = keys.Int("toldLevel", ToldLevel);
        Xp = keys.Long("xp", Xp);
        (Chips, BoardMoney) = (keys.Long("chips", Chips), keys.Long("gold", BoardMoney));
        IsDeveloper = keys.Int(IS_DEVELOPER, IsDeveloper ? 1 : 0) > 0;
        CreatedAt = keys.Long("createdAt", CreatedAt);
        Country = keys.Text("country", Country, unless: "");
    }
}

/// <summary>The experience that a level needs, and the reward for completing it.</summary>
public sealed class LevelData : HttpRecord
{
    public int Level;
    public int ExperienceNeeded;
    public IReadOnlyList<Prize> Rewards = [];

    public LevelData() { }
    public LevelData(int level, int experienceNeeded, IReadOnlyList<Prize> rewards) => (Level, ExperienceNeeded, Rewards) = (level, experienceNeeded, rewards);

    public long Chips => Rewards.Where(static reward => reward.Type == Prize.CHIPS).Sum(static reward => reward.Value);

    protected override void Fields(JsonKeys keys)
    {
        Level = keys.Int("levelId", Level);
        ExperienceNeeded = keys.Int("xpNeeded", ExperienceNeeded);
        Rewards = keys.List("rewardList", Rewards);
    }
}

/// <summary>A table at which the player still has a seat.</summary>
public sealed class OpenTable : HttpRecord
{
    public long GameId;
    public string Location = "";

    protected override void Fields(JsonKeys keys)
    {
        GameId = keys.Long("game_id", GameId);
        Location = keys.Text("location_uid", Location);
    }
}
