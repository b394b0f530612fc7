using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>
/// Celebrates new levels: at once in the lobby, and when the player is back from a table, where nobody wants to be interrupted. Several are
/// celebrated together. Until then the counter doesn't show their chips, so that nothing has to be taken off it. A table that has shown what
/// they have paid leaves the rest to the lobby: what has opened.
/// </summary>
public sealed class LevelUps : Singleton<LevelUps>
{
    private readonly List<IDisposable> m_Held = [];
    private int m_From, m_PaidTo;

    /// <summary>What the newest levels have paid, for a table that shows it at once.</summary>
    public IReadOnlyList<Reward> HandOver()
    {
        var (from, to) = (Math.Max(m_From, m_PaidTo), UserManager.Instance.Information.Level);
        var title = Text.Key("LEVEL_X", ("LEVEL", to.ToString(CultureInfo.InvariantCulture)));
        var chips = new Reward(RewardType.Chips, title, LevelManager.Instance.ChipsBetween(from, to), new Promises([.. m_Held]));
        m_PaidTo = to;
        m_Held.Clear();
        return [.. chips.Amount > 0 ? [chips] : Array.Empty<Reward>(), .. LevelManager.Instance.ThingsBetween(from, to).Select(thing => Reward.Of(thing, title))];
    }

    private static string Scene => Stage.Current.Scenes.Current;

    protected override void OnCreate()
    {
        Hear(UserEvents.OnLevelChanged, Note);
        Hear(UserEvents.OnExperienceChanged, Follow);
        Hear(Stage.Current.Scenes.Loaded, Celebrate);
        Hear(GameEvents.OnRestart, Forget);
    }

    private void Note(int level, int before)
    {
        if (level <= before) return;
        if (m_From == 0) m_From = before;
        m_Held.Add(Wallet.Instance.Hold(LevelManager.Instance.ChipsBetween(before, level)));
    }

    /// <summary>All levels that this gain has brought are known now.</summary>
    private void Follow(ExperienceData gained) => Celebrate(Scene);

    private void Celebrate(string scene)
    {
        if (scene != SceneNames.MAIN_SCENE || m_From == 0) return;
        var (from, paid, to) = (m_From, Math.Max(m_From, m_PaidTo), UserManager.Instance.Information.Level);
        (m_From, m_PaidTo) = (0, 0);
        Tournament[] opened =
        [
            .. TournamentManager.Instance.Tournaments.Where(table => table.Template.Level > from && table.Template.Level <= to
                && table is { Type: not TournamentType.Blackjack, IsTutorial: false, Template.IsGameEvent: false }
                && !UserManager.Instance.Information.UnlockedTournaments.Contains(table.SaloonId)),
        ];
        var things = LevelManager.Instance.ThingsBetween(paid, to);
        if (paid == to && opened.Length == 0) return;
        PopupManager.Instance.EnqueuePopup(new LevelUp(to, LevelManager.Instance.ChipsBetween(paid, to), opened)
        {
            Things = things,
            Held = new Promises([.. m_Held]),
        });
        m_Held.Clear();
    }

    private void Forget()
    {
        (m_From, m_PaidTo) = (0, 0);
        new Promises([.. m_Held]).Dispose();
        m_Held.Clear();
    }

    private sealed class Promises(IReadOnlyList<IDisposable> all) : IDisposable
    {
        public void Dispose()
        {
            foreach (var one in all) one.Dispose();
        }
    }
}
