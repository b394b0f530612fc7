using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Leaderboards.Trophies;

/// <summary>Has the trophies that leaderboards award, and celebrates those that the player or their club wins.</summary>
public sealed class TrophyManager : PlayerManager<TrophyManager>
{
    private readonly HashSet<int> m_Handled = [];
    private IReadOnlyList<TrophyData> m_Trophies = [];

    public bool RubyTrophyAvailable => DataPairManager.Instance.GetBool(LeaderboardSettings.HAS_RUBY_TROPHY);

    /// <summary>The trophies that can be won, the most precious one last.</summary>
    public IEnumerable<TrophyData> Trophies => m_Trophies.Where(trophy => trophy.TrophyKey != TrophyKeys.RUBY || RubyTrophyAvailable);

    /// <summary>Applies the list of trophies. Kinds that this version of the game doesn't know are left out.</summary>
    internal void HandleTrophyData(IEnumerable<TrophyData> trophies) =>
        m_Trophies = [.. trophies.Where(static trophy => TrophyKeys.All.Contains(trophy.TrophyKey))];

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Load);
        ServerNotices.Instance.Kinds[LeaderboardNotices.WEEKLY] = Celebrate;
        ServerNotices.Instance.Kinds[LeaderboardNotices.MONTHLY] = Celebrate;
        ServerNotices.Instance.Kinds[LeaderboardNotices.COMMUNITY] = Celebrate;
        ServerNotices.Instance.Kinds[LeaderboardNotices.COMMUNITY_PERSONAL] = Celebrate;
    }

    private void Load(GameData data)
    {
        if (HttpRecord.Read<AvailableTrophies>(data.All).Trophies is { } trophies) HandleTrophyData(trophies);
    }

    /// <summary>
    /// Celebrates a trophy. A club's rosette comes after the result of the club's week. Returns null, since the notice isn't to appear in the
    /// letter box. A notice without a trophy is deleted, except for that of a month, whose trophy is then a bronze one.
    /// </summary>
    private Notification? Celebrate(Notice notice)
    {
        if (!m_Handled.Add(notice.Id)) return null;
        if (notice.Type == LeaderboardNotices.COMMUNITY_PERSONAL || notice.User.TrophyKey.Length == 0 && notice.Type != LeaderboardNotices.MONTHLY)
            _ = ServerNotices.Instance.PutAway(notice);
        else PopupManager.Instance.EnqueuePopup(
            RewardOf(notice, new Letter(notice)), notice.Type == LeaderboardNotices.COMMUNITY ? Arrival.Opening : Arrival.Event);
        return null;
    }

    internal static LeaderboardReward RewardOf(Notice notice, IDisposable? letter = null)
    {
        var kind = TrophyKeys.All.Contains(notice.User.TrophyKey) ? notice.User.TrophyKey : TrophyKeys.BRONZE;
        var board = Text.Key(notice.User.LeaderboardLanguageKey);
        var (title, name, picture, place) = notice.Type switch
        {
            LeaderboardNotices.COMMUNITY => (board, Text.Key("ROSETTE_FOR_THE_CLUB"), "rosette", "ClubButton"),
            LeaderboardNotices.WEEKLY => (Text.Key("CUP_OF_THE_WEEK", ("BOARD", board)), Text.Key("CUP_" + kind), "cup", "ProfileHUDButton"),
            _ => (Text.Key("CUP_OF_THE_MONTH", ("BOARD", board)), Text.Key("CUP_" + kind), "cup", "ProfileHUDButton"),
        };
        var cup = new RewardType($"prizes/{picture}_{kind.ToLowerInvariant()}") { IsThing = true, Target = () => Stage.Current.Root.Find(place) };
        return new(new(cup, title, 1, letter), name);
    }

    /// <summary>The notice of a trophy. Disposing of it reports to the server that the player has seen the trophy.</summary>
    private sealed class Letter(Notice notice) : IDisposable
    {
        private bool m_IsRead;

        public async void Dispose()
        {
            if (m_IsRead) return;
            m_IsRead = true;
            await ServerNotices.Instance.PutAway(notice);
        }
    }
}
