using Quillfern.Engine;
using Quillfern.Game.Community;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards;

/// <summary>
/// Has all leaderboards as the server last sent them. They are loaded when the game starts. When the player opens them, they are loaded again if
/// they are more than five minutes old, or if one of them has ended.
/// </summary>
public sealed class LeaderboardManager : PlayerManager<LeaderboardManager>
{
    private const double LEADERBOARD_FETCH_TIME_INTERVAL = 300;

    private double m_LastTimeLeaderboardsFetched = double.NegativeInfinity;
    private Task<bool>? m_Fetching;

    /// <summary>Raised when the leaderboards have been loaded.</summary>
    public readonly Event Updated = new();

    public IReadOnlyList<Leaderboard> Leaderboards { get; private set; } = [];

    public bool CanFetchLeaderboardData => Stage.Current.Time.Real - m_LastTimeLeaderboardsFetched > LEADERBOARD_FETCH_TIME_INTERVAL || HasNews;

    /// <summary>Whether one of the leaderboards has ended, so that the server has a new one in its place.</summary>
    public bool HasNews => Leaderboards.Any(HasEnded);

    public Leaderboard? GetLeaderboardsByLeaderboardID(int id) => Leaderboards.FirstOrDefault(board => board.ID == id);

    /// <summary>Returns the leaderboards of one ring, by their types.</summary>
    public IReadOnlyDictionary<string, Leaderboard> GetLeaderboardsByItemID(int itemId) =>
        Leaderboards.Where(board => board.ItemID == itemId && itemId >= 0).DistinctBy(static board => board.Type).ToDictionary(static board => board.Type);

    /// <summary>Loads the leaderboards. Returns false if that fails; the earlier ones are kept then.</summary>
    public Task<bool> FetchLeaderboardData() => m_Fetching ??= Fetch(Delivery.Awaited);

    protected override void OnCreate()
    {
        // Leaderboards of rings need the descriptions of items.
        Hear(ItemEvents.OnAllItemsLoaded, Begin);
        // After the player has got a ring, the leaderboards load again at the next opening, since they should show it.
        Hear(TournamentAchievementManager.Instance.Collected, () => m_LastTimeLeaderboardsFetched = double.NegativeInfinity);
        Hear(CommunityEvents.OnBestClubsWanted, static () =>
            PopupManager.Instance.Show(new LeaderboardToSee { Type = LeaderboardTypes.COMMUNITY_POINTS }));
    }

    private void Begin()
    {
        if (Leaderboards.Count == 0) m_Fetching ??= Fetch(Delivery.Aside);
    }

    private static bool HasEnded(Leaderboard board) => board.ResetTime > 0 && board.ResetTime <= TimeManager.Instance.GetLongServerTimeSeconds();

    private async Task<bool> Fetch(Delivery delivery)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetLeaderboards(), delivery: delivery);
        m_Fetching = null;
        if (IsDestroyed || !reply.IsResult(out var data)) return false;
        Apply(data.Leaderboards);
        return true;
    }

    internal void Apply(IReadOnlyList<Leaderboard> boards)
    {
        (Leaderboards, m_LastTimeLeaderboardsFetched) = (boards, Stage.Current.Time.Real);
        Updated.Raise();
    }
}
