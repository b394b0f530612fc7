using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Http;
using Quillfern.Server.Items;

namespace Quillfern.Server.Missions;

/// <summary>Describes hunts to players, opens the one chest that each hunt gives, and lets players start a hunt again.</summary>
internal sealed class HuntDesk(Services services, MissionBook book)
{
    private const long TIME_LEFT_TO_REPLAY = 6 * 60 * 60;
    private const int POINTS_ID = 1_000_000;

    /// <summary>
    /// Returns the hunts that are taking place or begin soon, and past hunts in which the player can still claim something.
    /// </summary>
    public IReadOnlyList<GameEventData> HuntsOf(int player) =>
        [.. Hunts(player).Where(hunt => hunt.EndTime > services.Clock.Seconds || IsWaiting(player, hunt)).Select(hunt => Describe(player, hunt))];

    public HuntClaimed Open(CommandCall call, ClaimHunt request)
    {
        var player = call.Player.Id;
        var hunt = Find(player, request.GameEventId);
        // Each hunt gives one chest only, unless the player starts it again. After the hunt, missions that are done but not yet claimed are
        // paid first, as their points may lead to a better chest.
        if (hunt is not null && !book.IsRunning(hunt)) book.PayDone(player, hunt);
        if (hunt is null || book.OpenChest(player, hunt) is not { } chest)
            throw new Refusal(ClaimAchievement.REFUSED, "You haven't reached the end of the hunt yet.", "REFUSED_HUNT_END");
        return new()
        {
            ClaimedAchievementId = request.AchievementId,
            ClaimedGameEventId = request.GameEventId,
            ClaimedAchievementLevel = book.ScoreOf(player, hunt).Chests,
            Rewards = [Prize.Item(chest)],
            Contents = services.Get<ItemsFeature>()!.GiveChest(player, chest, request.OpensChest),
        };
    }

    public HuntReset Reset(CommandCall call, ResetHunt request)
    {
        var player = call.Player.Id;
        if (Find(player, request.GameEventId) is not { } hunt || !CanReplay(player, hunt))
            throw new Refusal(ResetHunt.REFUSED, "This hunt can't be restarted.", "REFUSED_HUNT_REPLAY");
        book.Restart(player, hunt);
        return new();
    }

    private IEnumerable<MissionSheet> Hunts(int player) => book.Sheets(player).Where(static sheet => sheet.Plan.Type == MissionTypes.HUNT);

    private MissionSheet? Find(int player, int gameEvent) => Hunts(player).FirstOrDefault(hunt => hunt.Period == gameEvent);

    /// <summary>
    /// Whether the player may start the hunt again: only once, and only after opening its last chest, so that nobody loses a chest.
    /// </summary>
    private bool CanReplay(int player, MissionSheet hunt) =>
        book.IsRunning(hunt) && hunt.EndTime - services.Clock.Seconds > TIME_LEFT_TO_REPLAY
        && book.ScoreOf(player, hunt) is { Replays: 0, Chests: var chests } && chests == hunt.Plan.Chests.Count;

    private bool IsWaiting(int player, MissionSheet hunt)
    {
        var score = book.ScoreOf(player, hunt);
        return score.Chests == 0 && (score.Points >= hunt.Plan.Chests[0].Target || book.MissionsOf(player, hunt).Any(static mission => mission.IsClaimable));
    }

    private GameEventData Describe(int player, MissionSheet hunt)
    {
        var score = book.ScoreOf(player, hunt);
        return new()
        {
            GameEventID = (int)hunt.Period,
            StartDate = hunt.StartTime,
            EndDate = hunt.EndTime,
            EventTitleLanguageKey = hunt.Plan.Game!.Title,
            ThemeColor = hunt.Colour,
            IsReplayable = score.Replays == 0,
            TimeLeftToReplay = TIME_LEFT_TO_REPLAY,
            Missions = book.MissionsOf(player, hunt),
            Achievement = new()
            {
                AchievementId = POINTS_ID + (int)hunt.Period,
                Type = hunt.Plan.Type,
                Progress = score.Points,
                EndTime = hunt.EndTime,
                Levels = [.. hunt.Plan.Chests.Select((chest, i) => new AchievementLevelData
                {
                    Level = i + 1,
                    Target = chest.Target - (i == 0 ? 0 : hunt.Plan.Chests[i - 1].Target),
                    Claimed = score.Chests == i + 1,
                    Rewards = [Prize.Item(chest.Item)],
                })],
            },
        };
    }
}
