using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Lobby.Levels;

/// <summary>
/// Celebrates new levels in the lobby, and then shows what each level has opened. If the player has reached a level at a table, both happen
/// there as long as the table is free for it (see <see cref="Next"/> and <see cref="NextOpening"/>), and the rest when they return to the
/// lobby. The server stores up to which level the lobby has shown what has opened, so that the player still sees it if they close the game
/// at the table. The chips that a level pays are left out of the purse's counter until the player has seen them.
/// </summary>
public sealed class LevelUps : Singleton<LevelUps>
{
    /// <summary>The key of the saved level that has been celebrated. See <see cref="SaveCelebrated"/>.</summary>
    private const string CELEBRATED = "celebratedAtTable";

    /// <summary>The key of the saved <see cref="m_ShownAtTable"/>.</summary>
    private const string SHOWN_AT_TABLE = "openingsShownAtTable";

    private readonly List<IDisposable> m_Held = [];

    /// <summary>Prizes other than chips that levels have brought and the player hasn't seen yet.</summary>
    private readonly List<Prize> m_Things = [];

    /// <summary>
    /// The <see cref="Opening.Id"/> of each new thing that a table has shown since the lobby last did. There are no more banners for them.
    /// </summary>
    private readonly List<string> m_ShownAtTable = [];

    /// <summary>
    /// The highest level whose chips the player has seen, and the highest level for which they have seen what it opens. 0 before the
    /// log-in.
    /// </summary>
    private int m_PaidTo, m_ToldTo;

    /// <summary>The latest level that a table's banner or the lobby has celebrated on this computer. 0 if there is none.</summary>
    private int m_Celebrated;
    private bool m_IsWaiting;

    private static UserInformation User => UserManager.Instance.Information;

    /// <summary>The highest level whose chips the player has seen. 0 before the log-in.</summary>
    public int ShownLevel => m_PaidTo;

    /// <summary>Whether a level has brought a prize that the player hasn't seen yet.</summary>
    public bool HasUnseen => m_PaidTo > 0 && (m_PaidTo < User.Level || m_Things.Count > 0);

    /// <summary>Whether a new level has opened the table, but the lobby hasn't shown yet how its lock springs open.</summary>
    public bool HasStillToOpen(Tournament table) => TournamentManager.Instance.UnlockedTournamentsDuringGameplay.Contains(table)
        || m_ToldTo > 0 && table.Template.Level > m_ToldTo && table.Template.Level <= User.Level && !User.UnlockedTournaments.Contains(table.SaloonId);

    /// <summary>
    /// Returns the next prize that the player hasn't seen yet, to be shown at a table. Null if there is none. Prizes that no table has shown
    /// are shown in the lobby.
    /// </summary>
    public Reward? Next()
    {
        var title = Text.Key("LEVEL_X", ("LEVEL", User.Level.ToString(CultureInfo.InvariantCulture)));
        var (chips, held) = (TakePaid(), TakeHeld());
        if (chips > 0 || m_Things.Count > 0) m_Celebrated = User.Level;
        if (chips > 0) return new(RewardType.Chips, title, chips, held);
        held.Dispose();
        if (m_Things.Count == 0) return null;
        var thing = m_Things[0];
        m_Things.RemoveAt(0);
        return Reward.Of(thing, title);
    }

    /// <summary>
    /// Returns the next thing that the new levels have opened, to be shown at a table after all prizes. Null if there is none.
    /// </summary>
    public Opening? NextOpening()
    {
        var next = m_ToldTo == 0 ? null : NewsOf([.. OpenedBetween(m_ToldTo, User.Level)]).FirstOrDefault();
        if (next is not null) m_ShownAtTable.Add(next.Id);
        return next;
    }

    /// <summary>
    /// Returns the chips of all levels that the player hasn't been shown, and adds the other prizes of these levels to those that are still
    /// to be shown.
    /// </summary>
    private long TakePaid()
    {
        var (from, to) = (m_PaidTo, User.Level);
        m_PaidTo = to;
        m_Things.AddRange(LevelManager.Instance.ThingsBetween(from, to));
        return LevelManager.Instance.ChipsBetween(from, to);
    }

    protected override void OnCreate()
    {
        Hear(GameEvents.OnGameDataProcessed, Begin);
        Hear(UserEvents.OnLevelChanged, Hold);
        // This event comes after <see cref="UserEvents.OnLevelChanged"/>, so all new levels are already known.
        Hear(UserEvents.OnExperienceChanged, _ => Celebrate(Stage.Current.Scenes.Current));
        Hear(Stage.Current.Scenes.Loaded, Celebrate);
        Hear(PopupEvents.OnPopupClosed, SaveCelebrated);
        Hear(GameEvents.OnRestart, Reset);
    }

    /// <summary>
    /// Called when the data of a log-in has arrived. If the player closed the game before they had seen what new levels have paid, they see it
    /// now.
    /// </summary>
    private void Begin()
    {
        (m_ToldTo, m_Celebrated) = (User.ToldLevel, SaveAndLoadProxy.Instance.LoadInt(CELEBRATED));
        m_PaidTo = Math.Min(User.Level, Math.Max(m_ToldTo, m_Celebrated));
        Hold(User.Level, m_PaidTo);
        m_ShownAtTable.AddRange(SaveAndLoadProxy.Instance.Load(SHOWN_AT_TABLE).Split(' ', StringSplitOptions.RemoveEmptyEntries));
    }

    private void Hold(int level, int before)
    {
        if (m_ToldTo > 0 && level > before) m_Held.Add(Wallet.Instance.Hold(LevelManager.Instance.ChipsBetween(before, level)));
    }

    /// <summary>
    /// Saves the level that has been celebrated, as soon as the last banner for it has closed, and each thing that a table has shown. If the
    /// player quits earlier, they see it after the next log-in.
    /// </summary>
    private void SaveCelebrated(BasePopup closed)
    {
        if (closed is TournamentUnlockPopup or MinigameUnlockPopup && m_ShownAtTable.Count > 0 && !Stage.Current.IsQuitting)
            SaveAndLoadProxy.Instance.Save(SHOWN_AT_TABLE, string.Join(' ', m_ShownAtTable));
        if (closed is not (RewardPopup or LevelUpPopup) || HasUnseen || Stage.Current.IsQuitting) return;
        // Most reward popups have nothing to do with levels, and after a restart there is no player whose level could be saved.
        if (m_Celebrated > SaveAndLoadProxy.Instance.LoadInt(CELEBRATED))
            SaveAndLoadProxy.Instance.SaveInt(CELEBRATED, m_Celebrated);
    }

    private void Celebrate(string scene)
    {
        if (scene != SceneNames.MAIN_SCENE || m_IsWaiting || m_ToldTo == 0 || m_ToldTo >= User.Level) return;
        m_IsWaiting = true;
        PopupManager.Instance.EnqueuePopup(Announce);
    }

    private void Announce()
    {
        var (announced, level) = (m_ToldTo, User.Level);
        (m_IsWaiting, m_ToldTo) = (false, level);
        var chips = TakePaid();
        Prize[] things = [.. m_Things];
        m_Things.Clear();
        Opening[] opened = [.. OpenedBetween(announced, level)];
        // A level that has been celebrated isn't celebrated again, unless there is a prize to show or no higher level.
        var held = TakeHeld();
        if (m_Celebrated == level && things.Length == 0 && !LevelManager.Instance.IsHighest(level)) held.Dispose();
        else PopupManager.Instance.Show(new LevelUp(level, chips) { Things = things, Held = held });
        m_Celebrated = level;
        foreach (var one in NewsOf(opened)) PopupManager.Instance.EnqueuePopup(one.Tell, Arrival.Opening);
        // When everything has been read, the locks on the cards of the new cups open, also of those that have no banner.
        TournamentManager.Instance.UnlockedTournamentsDuringGameplay.AddRange(
            opened.Select(static one => one.Table).OfType<Tournament>().Where(static table => table.IsKnockout));
        PopupManager.Instance.EnqueuePopup(() =>
        {
            m_ShownAtTable.Clear();
            SaveAndLoadProxy.Instance.Delete(SHOWN_AT_TABLE);
            _ = ExternalCommunicationManager.Instance.Ask(new SaveSeenLevel { Level = level });
        }, Arrival.Opening);
    }

    /// <summary>
    /// Returns what still has to be shown. Of several cash tables, only the highest gets a banner. The same is true for blackjack.
    /// </summary>
    private Opening[] NewsOf(Opening[] opened) =>
    [
        .. opened.Where(one => !m_ShownAtTable.Contains(one.Id)
            && (one.Table is not { IsKnockout: false } table || opened.Last(other => other.Table?.Type == table.Type).Table == table)),
    ];

    private static IEnumerable<Opening> OpenedBetween(int known, int level) =>
        TournamentManager.Instance.Openings.Concat(Features.Bring(static feature => feature.Openings))
            .Where(one => one.Level > known && one.Level <= level).OrderBy(static one => one.Level);

    private void Reset()
    {
        (m_PaidTo, m_ToldTo, m_Celebrated, m_IsWaiting) = (0, 0, 0, false);
        m_Things.Clear();
        m_ShownAtTable.Clear();
        TakeHeld().Dispose();
    }

    private Promises TakeHeld()
    {
        var held = new Promises([.. m_Held]);
        m_Held.Clear();
        return held;
    }

    private sealed class Promises(IReadOnlyList<IDisposable> all) : IDisposable
    {
        public void Dispose()
        {
            foreach (var one in all) one.Dispose();
        }
    }
}
