using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>
/// Tells players who are back in the lobby that their rank has changed, if that changes a perk. The change is counted from the last announced
/// rank, which may be several days old.
/// </summary>
public sealed class LeagueAnnouncer : PlayerManager<LeagueAnnouncer>
{
    private const string ANNOUNCED = "LEAGUE_ANNOUNCED";
    private const int UNRANKED = -1, RANKS = 10;

    private LeaguePlace? m_Announced;

    /// <summary>When the player was last promoted, in server seconds. Null if that hasn't happened since the game was started.</summary>
    public long? PromotedAt { get; private set; }

    private static bool IsInLobby => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsPreparingScene;

    protected override void OnCreate()
    {
        Hear(LeagueEvents.OnDataProcessed, Begin);
        Hear(LeagueEvents.OnLeagueUpdated, Handle);
        Hear(LoadEvents.OnFirstSceneReady, TryShowLeagueChange);
        Hear(SceneLoadEvents.OnSceneReady, TryShowLeagueChange);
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
        if (update.Promoted) PromotedAt = TimeManager.Instance.GetLongServerTimeSeconds();
        // The popup about changed perks has this sound, too.
        if (update.Demoted && IsInLobby && !ChangesPerks(update)) SoundManager.Instance.PlaySound(SoundNames.LEAGUE_DEMOTED);
        TryShowLeagueChange();
    }

    private void TryShowLeagueChange()
    {
        if (!IsInLobby || m_Announced is not { } before) return;
        m_Announced = LeagueManager.Instance.Data.Place;
        var change = new LeagueUpdateData(before, LeagueManager.Instance.Data.Place);
        if (change.HasMoved) PopupManager.Instance.EnqueuePopup(() => Announce(change));
    }

    private static void Announce(LeagueUpdateData change)
    {
        RecordAnnounced(change.Now);
        if (ChangesPerks(change)) PopupManager.Instance.Show(new LeagueChange(change));
    }

    private static bool ChangesPerks(LeagueUpdateData change) =>
        LeaguePerks.Instance.AreKnown && LeagueChangedPopup.PerksOf(change).Any(static perk => perk.IsNew);
}
