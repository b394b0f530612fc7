using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Rings;

/// <summary>
/// Keeps the player's progress towards the rings and tickets that are won with cups. What the player has earned but not collected is collected
/// in the lobby, at the next start at the latest.
/// </summary>
public sealed class TournamentAchievementManager : PlayerManager<TournamentAchievementManager>
{
    private const int MAX_AUTO_CLAIMS = 5;

    private readonly Busy m_Fetching = new();
    private List<AchievementData> m_Progress = [];

    /// <summary>Raised when a ring or ticket has been collected.</summary>
    public readonly Event Collected = new();

    /// <summary>Returns the progress towards a table's ring or ticket. Null if the table brings neither.</summary>
    public AchievementData? GetProgressByTournament(Tournament table) => m_Progress.Find(way => way.Locations.Contains(table.SaloonId));

    public ItemData? GetItemByTournament(Tournament table) => GetProgressByTournament(table) is { Levels: [{ ItemReward: var item }, ..] }
        ? Features.Ask(() => ItemManager.Instance.GetItemData(item), null)
        : null;

    /// <summary>Returns the tables whose cups bring this ring.</summary>
    public IEnumerable<Tournament> GetTournamentsByRing(ItemData ring) =>
        TournamentManager.Instance.Tournaments.Where(table => GetItemByTournament(table)?.ItemId == ring.ItemId);

    /// <summary>Returns a table where the ring can be won now, even if the player may not sit down there. Null if there is none.</summary>
    public Tournament? GetOpenTournament(ItemData ring) =>
        GetTournamentsByRing(ring).FirstOrDefault(static table => table.State != TournamentState.ComingSoon && TournamentManager.IsOpenNow(table));

    /// <summary>Returns how many cups the player has won towards the next ring or ticket of a table, and how many it takes.</summary>
    public (long Won, long All) CountCups(Tournament table) => GetProgressByTournament(table) is { Levels: [var level, ..] } way
        ? (way.Progress - level.PreviousLevelTarget, level.Target - level.PreviousLevelTarget)
        : (0, 0);

    /// <summary>Records that the player has won a cup at a table.</summary>
    /// <param name="total">
    /// The player's points after that, so that a result that comes twice counts once. 0 if the server hasn't sent them; the points of the
    /// table are then added.
    /// </param>
    public void CountWin(Tournament table, long total)
    {
        if (GetProgressByTournament(table) is { } way)
            way.Progress = total > 0 ? Math.Max(way.Progress, total) : way.Progress + table.Template.ItemPoints;
    }

    /// <summary>
    /// Returns the wheel whose wins count for the same ring as those of a cup, or the cup for a wheel, if it is open now. Otherwise returns the
    /// table itself.
    /// </summary>
    public Tournament GetOppositeTournament(Tournament table)
    {
        var type = table.Type == TournamentType.SitNGo ? TournamentType.SpinAndPlay : TournamentType.SitNGo;
        var other = GetProgressByTournament(table)?.Locations
            .Select(static location => TournamentManager.Instance.Tournaments.FirstOrDefault(one => one.SaloonId == location))
            .FirstOrDefault(one => one is { Template.IsGameEvent: false } && one.Type == type);
        return other is { IsActive: true } ? other : table;
    }

    /// <summary>Collects the ring or ticket of a table if it is due and nothing is being collected already.</summary>
    /// <returns>Whether the player has got it.</returns>
    public async Task<bool> Fetch(Tournament table) =>
        !m_Fetching.IsOn && GetProgressByTournament(table) is { Claimable: not null } due && await m_Fetching.During(() => Fetch(due));

    /// <summary>
    /// Celebrates a ring or ticket that the player has just collected. They can put the ring on or, if they already wear it, look at all rings.
    /// </summary>
    public static void Celebrate(ItemData won)
    {
        if (!won.HasTag(ItemTags.TICKET))
        {
            RingManager.Instance.Offer(won);
            return;
        }
        PopupManager.Instance.Show(Reward.Of(Prize.Item(won.ItemId), Text.Key("TICKET_COLLECTED")) with { Fireworks = 4, Fanfare = SoundNames.WIN_RING });
    }

    protected override void OnCreate()
    {
        ExternalCommunicationManager.Instance.Listen<RingProgressResult>(CatchUp);
        Hear(ItemEvents.OnNewItemsAcquired, WearNew);
        Hear(LoadEvents.OnGameDataRead, Load);
    }

    private async void Load(GameData data)
    {
        Apply(HttpRecord.Read<RingProgressResult>(data.All));
        await m_Fetching.During(FetchAll);
        // This is reported even if something couldn't be collected, so that the game can start.
        if (!IsDestroyed) LoadEvents.OnLoadPercentageIncreased.Raise(LoadState.AutoClaimedAchievements);
    }

    /// <summary>
    /// Applies new progress from the server, unless something is being collected. While the player is at a table, the popup with the cup's
    /// result collects the ring or ticket.
    /// </summary>
    private void CatchUp(RingProgressResult result)
    {
        if (m_Fetching.IsOn) return;
        Apply(result);
        if (!GamesController.Instance.IsPlaying) _ = m_Fetching.During(FetchAll);
    }

    internal void Apply(RingProgressResult result) =>
        m_Progress = [.. new[] { MissionTypes.RING, MissionTypes.TICKET }.SelectMany(type => result.Rings.Where(one => one.Type == type))];

    private async Task FetchAll()
    {
        var worn = RingManager.Instance.Worn;
        for (var i = 0; i < MAX_AUTO_CLAIMS && m_Progress.Find(static way => way.Claimable is not null) is { } due; i++)
        {
            var item = due.Claimable!.ItemReward;
            // Of several new rings, the player wears the first one.
            if (!await Fetch(due, isWorn: RingManager.Instance.Worn == worn)) break;
            PopupManager.Instance.EnqueuePopup(() => Celebrate(item));
        }
    }

    /// <summary>Puts on a ring that the player hasn't won with cups, such as one from a chest.</summary>
    private void WearNew(IReadOnlyList<ItemData> gained)
    {
        if (!m_Fetching.IsOn)
            RingManager.Instance.WearNew(gained.Where(static item => item.AppearanceType == AppearanceTypes.RING).Select(static ring => ring.ItemId));
    }

    /// <summary>Celebrates a ring or ticket by its description. Does nothing if the descriptions of items haven't been loaded.</summary>
    private static void Celebrate(int won)
    {
        if (ItemManager.Instance.GetItemData(won) is { } item) Celebrate(item);
    }

    /// <param name="isWorn">Whether the player puts the ring on if it is their first of this kind.</param>
    private async Task<bool> Fetch(AchievementData due, bool isWorn = true)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new ClaimAchievement { AchievementId = due.AchievementId });
        if (IsDestroyed || !reply.IsResult(out var fetched) || fetched.NextAchievement is not { } next) return false;
        m_Progress = m_Progress.ConvertAll(way => way.AchievementId == next.AchievementId ? next : way);
        if (isWorn && due is { Type: MissionTypes.RING, Claimable.ItemReward: var ring }) RingManager.Instance.WearNew([ring]);
        Collected.Raise();
        return true;
    }
}
