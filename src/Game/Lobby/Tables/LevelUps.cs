using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>Levels are reached at the tables, where nobody wants to be interrupted. They are celebrated when the player is back.</summary>
public sealed class LevelUps : Singleton<LevelUps>
{
    private int m_From;

    protected override void OnCreate()
    {
        UserEvents.OnLevelChanged += Note;
        Stage.Current.Scenes.Loaded += Celebrate;
        GameEvents.OnRestart += Forget;
    }

    protected override void OnDestroy()
    {
        UserEvents.OnLevelChanged -= Note;
        Stage.Current.Scenes.Loaded -= Celebrate;
        GameEvents.OnRestart -= Forget;
    }

    private void Note(int level, int before)
    {
        if (m_From == 0 && level > before && Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) m_From = before;
    }

    private void Celebrate(string scene)
    {
        if (scene != SceneNames.MAIN_SCENE || m_From == 0) return;
        var (from, to) = (m_From, UserManager.Instance.Information.Level);
        m_From = 0;
        var opened = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).Where(table => table.Template.Level > from && table.Template.Level <= to);
        PopupManager.Instance.EnqueuePopup(new LevelUp(to, LevelManager.Instance.ChipsBetween(from, to), [.. opened]));
    }

    private void Forget() => m_From = 0;
}
