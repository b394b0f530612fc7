using Quillfern.Game.Core;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards.Trophies;

/// <summary>The cups that boards award.</summary>
public sealed class TrophyManager : PlayerManager<TrophyManager>
{
    private const string RUBY_TROPHY_AVAILABLE_DATA_PAIR = "RUBY_TROPHY_AVAILABLE";

    private IReadOnlyList<TrophyData> m_Trophies = [];

    public bool RubyTrophyAvailable => DataPairManager.Instance.GetBool(RUBY_TROPHY_AVAILABLE_DATA_PAIR);

    /// <summary>What can be won, the most precious one last.</summary>
    public IEnumerable<TrophyData> Trophies => m_Trophies.Where(trophy => trophy.TrophyKey != TrophyKeys.RUBY || RubyTrophyAvailable);

    internal void HandleTrophyData(IEnumerable<TrophyData> trophies) => m_Trophies = [.. trophies];

    protected override void OnCreate() => LoadEvents.OnGameDataRead += Load;
    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= Load;

    private void Load(GameData data)
    {
        if (data.All.Has("availableTrophies")) HandleTrophyData(data.All.Objects("availableTrophies").Select(HttpRecord.Read<TrophyData>));
    }
}
