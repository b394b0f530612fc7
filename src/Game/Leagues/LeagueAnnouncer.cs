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
/// Tells players who are back in the lobby that their rank has changed. The change is counted from the last announced rank, which may be
/// several days old. Players who fall without losing a perk only get a letter.
/// </summary>
public sealed class LeagueAnnouncer : PlayerManager<LeagueAnnouncer>
{
    private const string ANNOUNCED = "LEAGUE_ANNOUNCED";
    private const int UNRANKED = -1, RANKS = 10;

    private LeaguePlace? m_Announced;

    /// <summary>Whether the player has been promoted and no table has announced it yet. After a cup's last hand, the result comes first.</summary>
    private bool m_LacksBanner;

    /// <summary>When the player was last promoted, in server seconds. Null if that hasn't happened since the game was started.</summary>
    public long? PromotedAt { get; private set; }

    private static bool IsInLobby => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene;

    /// <summary>Records that a table has announced the player's new rank.</summary>
    internal void RecordBanner() => m_LacksBanner = false;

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
            : SaveAndLoadProxy.Instance.LoadInt(ANNOUNCED) is >= 0 and var announced ? new(announced / RANKS, announced % RANKS)
            : LeaguePlace.Unranked;
        if (m_Announced == place) RecordAnnounced(place);
    }

    private static void RecordAnnounced(LeaguePlace place) =>
        SaveAndLoadProxy.Instance.SaveInt(ANNOUNCED, place.IsUnranked ? UNRANKED : RANKS * place.LeagueIndex + place.RankIndex);

    private void Handle(LeagueUpdateData update)
    {
        if (update.Promoted) (PromotedAt, m_LacksBanner) = (TimeManager.Instance.GetLongServerTimeSeconds(), true);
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
    /// Shows a popup if the new rank changes any perk, or if no table has announced the promotion. Otherwise, the player gets a letter about
    /// a fall, and nothing about a promotion.
    /// </summary>
    private void Announce(LeagueUpdateData change)
    {
        var isNews = change.Promoted && m_LacksBanner;
        m_LacksBanner = false;
        var hasPopup = isNews || LeaguePerks.Instance.AreKnown && LeagueChangedPopup.PerksOf(change).Any(static perk => perk.IsNew);
        if (!hasPopup && change.Demoted)
        {
            NotificationManager.Instance.EnqueueNotification(LetterOf(change.Now));
            return;
        }
        RecordAnnounced(change.Now);
        if (hasPopup) PopupManager.Instance.Show(new LeagueChange(change));
    }

    private Notification LetterOf(LeaguePlace place) => new()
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
        // The next log-in may come before the letter has been shown. The fall is then announced again. If the rank has changed since, that
        // change has its own announcement.
        WhenGone = () =>
        {
            if (m_Announced == place) RecordAnnounced(place);
        },
        Action = static () => PopupManager.Instance.Show<LeaguePopup>(),
    };
}
