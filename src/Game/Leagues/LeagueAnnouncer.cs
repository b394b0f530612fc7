using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>Celebrates a new rank once more when the player is back in the lobby: once, from where he stood when he left it.</summary>
public sealed class LeagueAnnouncer : PlayerManager<LeagueAnnouncer>
{
    private LeaguePlace? m_Announced;

    private static bool IsInLobby => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && !SceneLoadManager.Instance.IsLoadingScene;

    protected override void OnCreate()
    {
        Hear(LeagueEvents.OnDataProcessed, Begin);
        Hear(LeagueEvents.OnLeagueUpdated, Follow);
        Hear(SceneLoadEvents.OnLoadingScreenEnded, TryShowLeagueChange);
    }

    private void Begin() => m_Announced = LeagueManager.Instance.Data.Place;
    private void Follow(LeagueUpdateData update) => TryShowLeagueChange();

    private void TryShowLeagueChange()
    {
        if (!IsInLobby || m_Announced is not { } before) return;
        m_Announced = LeagueManager.Instance.Data.Place;
        // There is more to tell than the table has told only where a rank brings something.
        var change = new LeagueUpdateData(before, LeagueManager.Instance.Data.Place);
        if (change.HasMoved && LeaguePerks.Instance.AreKnown && LeagueChangedPopup.PerksOf(change).Any()) PopupManager.Instance.EnqueuePopup(new LeagueChange(change));
    }
}
