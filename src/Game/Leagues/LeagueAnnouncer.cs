using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Notices;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>
/// Tells of a new rank once more when the player is back in the lobby: once, from where he stood when he last heard of it, which may be
/// several days ago. A fall that costs no perk is told by a letter.
/// </summary>
public sealed class LeagueAnnouncer : PlayerManager<LeagueAnnouncer>
{
    private const string ANNOUNCED = "LEAGUE_ANNOUNCED";
    private const int UNRANKED = -1, RANKS = 10;

    private LeaguePlace? m_Announced;

    /// <summary>Server seconds. Null when the player hasn't risen since the game began.</summary>
    public long? PromotedAt { get; private set; }

    private static bool IsInLobby => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene;

    protected override void OnCreate()
    {
        Hear(LeagueEvents.OnDataProcessed, Begin);
        Hear(LeagueEvents.OnLeagueUpdated, Handle);
        Hear(LoadEvents.OnMainFadeOutCompleted, TryShowLeagueChange);
        Hear(SceneLoadEvents.OnLoadingScreenEnded, TryShowLeagueChange);
    }

    private void Begin()
    {
        var place = LeagueManager.Instance.Data.Place;
        m_Announced = !SaveAndLoadProxy.Instance.HasKey(ANNOUNCED) ? place
            : SaveAndLoadProxy.Instance.LoadInt(ANNOUNCED) is >= 0 and var told ? new(told / RANKS, told % RANKS)
            : LeaguePlace.Unranked;
        if (m_Announced == place) RecordAnnounced(place);
    }

    private static void RecordAnnounced(LeaguePlace place) =>
        SaveAndLoadProxy.Instance.SaveInt(ANNOUNCED, place.IsUnranked ? UNRANKED : RANKS * place.LeagueIndex + place.RankIndex);

    private void Handle(LeagueUpdateData update)
    {
        if (update.Promoted) PromotedAt = TimeManager.Instance.GetLongServerTimeSeconds();
        TryShowLeagueChange();
    }

    private void TryShowLeagueChange()
    {
        if (!IsInLobby || m_Announced is not { } before) return;
        m_Announced = LeagueManager.Instance.Data.Place;
        var change = new LeagueUpdateData(before, LeagueManager.Instance.Data.Place);
        if (change.HasMoved) PopupManager.Instance.Enqueue(() => Announce(change));
    }

    /// <summary>
    /// There is more to tell than the table has told only where a rank brings or takes something. A fall may have been told nowhere.
    /// </summary>
    private static void Announce(LeagueUpdateData change)
    {
        RecordAnnounced(change.Now);
        if (LeaguePerks.Instance.AreKnown && LeagueChangedPopup.PerksOf(change).Any()) PopupManager.Instance.Show(new LeagueChange(change));
        else if (change.Demoted) NotificationManager.Instance.EnqueueNotification(LetterOf(change.Now));
    }

    private static Notification LetterOf(LeaguePlace place) => new()
    {
        ID = "league fall",
        FireTime = TimeManager.Instance.ServerTime,
        Title = LeagueManager.Instance is { Unranked: false, CurrentLeague: { } rank } ? LeagueLook.RankName(rank) : Text.Key("LEAGUES_UNRANKED"),
        Message = Text.Key("LEAGUE_FALL_INFO"),
        Icon = size =>
        {
            var shield = new ImageLeagueView(size);
            shield.SetLeague(place);
            return shield;
        },
        IsInBox = true,
        Action = static () => PopupManager.Instance.Show<LeaguePopup>(),
    };
}
