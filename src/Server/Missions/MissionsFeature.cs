using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Calendar;
using Quillfern.Server.Http;
using Quillfern.Server.Social;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Missions;

/// <summary>Missions for every day and every week, and the events with missions: hunts and manias.</summary>
public sealed class MissionsFeature : Feature
{
    private readonly Services m_Services;
    private readonly MissionBook m_Book;
    private readonly MissionCalendar m_Calendar;
    private readonly MissionDesk m_Desk;
    private readonly HuntDesk m_Hunts;

    public MissionsFeature(Services services)
    {
        m_Services = services;
        m_Calendar = new(services.Schedule);
        m_Book = new(services, m_Calendar);
        m_Desk = new(services, m_Book, Singles, Chests);
        m_Hunts = new(services, m_Book);
    }

    public override string Name => "missions";

    public override IReadOnlyList<string> Storage => MissionStore.Storage;

    /// <summary>
    /// Missions of other features that are in none of the lists, by mission number. The function pays a player for the mission, or returns
    /// the reason why it doesn't.
    /// </summary>
    public Dictionary<int, Func<int, MissionClaimed>> Singles { get; } = [];

    /// <summary>
    /// Chests of other features, by achievement number. The function opens the chest for a player, or returns null if the player can't open
    /// it now.
    /// </summary>
    public Dictionary<int, Func<int, AchievementClaimed?>> Chests { get; } = [];

    /// <summary>
    /// By keyword, functions that say whether a player can still do missions with this keyword. Features add an entry for everything that a
    /// player can finish for good, such as building streets.
    /// </summary>
    public Dictionary<string, Func<int, bool>> Abilities => m_Book.Abilities;

    /// <summary>Counts what a player has done by a command. The progress of their missions is sent along with the answer.</summary>
    public void Count(CommandCall call, params IEnumerable<(string Keyword, long Amount)> deeds) => m_Desk.Count(call, deeds.ToDictionary());

    /// <summary>
    /// Counts what a player has done without a command. The progress of their missions is sent over the social connection.
    /// </summary>
    public void Count(int player, params IEnumerable<(string Keyword, long Amount)> deeds) => Count(player, deeds.ToDictionary(), "");

    /// <summary>Counts a cup that has ended for the player.</summary>
    public void CountCup(int player, string saloon, bool hasWon) => Count(player, MissionCounts.OfCup(hasWon), saloon);

    public override void Begin()
    {
        m_Calendar.Begin();
        m_Services.Get<CalendarFeature>()?.Events[GameEventKinds.MANSION_HUNT] = m_Hunts.HuntsOf;
    }

    /// <summary>Adds the times of the mania that the lobby shows: the current one, or else the next.</summary>
    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        if (m_Calendar.Sheets.Where(static sheet => sheet.Plan.Type == MissionTypes.MANIA).MinBy(static mania => mania.StartTime) is { } mania)
            dataPairs[ManiaTime.KEY] = new ManiaTime { StartTime = mania.StartTime, EndTime = mania.EndTime }.ToJson().ToJsonString();
    }

    public override void AddTo(Commands commands)
    {
        commands.On<ClaimHunt, HuntClaimed>(m_Hunts.Open);
        commands.On<ResetHunt, HuntReset>(m_Hunts.Reset);
        commands.On<GetDailyMissions, DailyMissionsResult>(m_Desk.TellDaily);
        commands.On<GetWeeklyMissions, WeeklyMissionsResult>(m_Desk.TellWeekly);
        commands.On<GetManiaMissions, ManiaMissionsResult>(m_Desk.TellManias);
        commands.On<ClaimMission, MissionClaimed>(m_Desk.Claim);
        commands.On<ClaimAchievement, AchievementClaimed>(m_Desk.Open);
    }

    public override void CatchUp(CommandCall call) => m_Desk.CatchUp(call);

    public override void Count(PlayedHand hand)
    {
        foreach (var player in hand.Players)
            foreach (var step in m_Book.Count(player.Player, MissionCounts.Of(hand, player), hand.Saloon))
                hand.Add(player.Player, NameOf(step), RecordOf(step));
    }

    public override void Audit(int player, JsonObject ledger) => ledger["missions"] = new JsonObject(m_Book.Sheets(player)
        .SelectMany(sheet => m_Book.MissionsOf(player, sheet)).Where(static mission => mission.Progress > 0)
        .Select(static mission => KeyValuePair.Create($"{mission.MissionId}", (JsonNode?)mission.Progress)));

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "progress") return null;
        var (player, id) = (order.Int("userId"), order.Int("missionId"));
        var sheet = m_Book.Sheets(player).FirstOrDefault(sheet => sheet.TaskOf(id) >= 0) ?? throw new FormatException("There is no such mission.");
        var step = m_Book.Advance(player, sheet, sheet.TaskOf(id), order.Long("value"));
        Send(player, step);
        return [];
    }

    private void Count(int player, IReadOnlyDictionary<string, long> deeds, string saloon)
    {
        foreach (var step in m_Book.Count(player, deeds, saloon)) Send(player, step);
    }

    private void Send(int player, MissionStep step) => m_Services.Get<SocialFeature>()?.Line.Send(player, NameOf(step), RecordOf(step));

    private static string NameOf(MissionStep step) => step.Type switch
    {
        MissionTypes.DAILY => MissionProgressData.DAILY,
        MissionTypes.WEEKLY => MissionProgressData.WEEKLY,
        _ => MissionProgressData.OTHER,
    };

    private static MissionProgressData RecordOf(MissionStep step) => new() { MissionId = step.MissionId, Value = step.Value };
}
