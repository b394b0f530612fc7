using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The local player's seat. At poker, their cards lie beside it, with the name of their best hand below.</summary>
public sealed class PokerUserView : PokerPlayerView
{
    private readonly Label m_Hand = new("", TextLook.Light, 26);
    private readonly Frame m_HandBox;
    private readonly Frame m_Notice;
    private readonly Label m_NoticeText = new("", TextLook.Light, 22) { MaxWidth = 420 };
    private readonly Text m_Waits;

    private readonly string m_GameId;
    private bool m_HasClimbed;

    /// <param name="waits">The notice for a player who joins while the others play.</param>
    public PokerUserView(PokerPlayerData player, TableView table, Text waits) : base(player)
    {
        (m_GameId, m_Waits) = (table.Game.GameId, waits);
        Experience = new PokerUserExperienceView(sound => table.PlaySound(sound, oneShot: true))
        { StarLanded = () => LevelMark.Gleam(0.4f), LevelReached = ReachLevel };
        m_HandBox = new Frame("ui/label") { Name = "HandRanking", Position = new Vector2(218, -118), Content = { m_Hand }, Active = false };
        m_Notice = new Frame("ui/label") { Name = "SeatNotice", Size = new Vector2(440, 48), Content = { m_NoticeText }, Active = false };
        Add(Clocks);
        Add(m_HandBox);
        Add(m_Notice);
        Add(Experience);
    }

    /// <summary>Holds small clocks, such as those of boosters.</summary>
    public Node Clocks { get; } = new();

    public PokerUserExperienceView Experience { get; }

    /// <summary>Shows the name of the player's best hand. An empty text hides it.</summary>
    public void SetHandRanking(Text hand)
    {
        m_Hand.Text = hand;
        m_HandBox.Active = !hand.IsEmpty;
        Arrange();
    }

    protected override bool Arranges => true;

    /// <summary>Fits the plate under the cards to the name of the hand, which is longer or shorter after a change of language.</summary>
    protected override void Arrange() => m_HandBox.Size = new Vector2(Math.Max(200, m_Hand.PreferredSize.X + 40), 48);

    /// <summary>
    /// Puts the notice and the clocks beside the player's name. In tall windows they lie under the name, since the neighbours sit too close.
    /// </summary>
    public void PlaceNotices()
    {
        m_Notice.Position = WindowShape.IsTall ? new Vector2(0, -138) : new Vector2(336, -79);
        PlaceClocks();
    }

    /// <summary>Shows or hides the notice that the player has to wait for the next hand.</summary>
    public void TellToWait(bool waits) => ShowReason(waits ? m_Waits : "");

    /// <summary>Shows a notice at the seat, for example why the player has to wait. An empty text hides it.</summary>
    public void ShowReason(Text why)
    {
        (m_NoticeText.Text, m_Notice.Active) = (why, !why.IsEmpty);
        PlaceClocks();
    }

    /// <summary>
    /// Puts the clocks between a neighbour and the merchant's cart, where there is room for two rows. In tall windows, they stand in one row,
    /// which makes room for the notice.
    /// </summary>
    private void PlaceClocks()
    {
        var (isTall, row) = (WindowShape.IsTall, m_Notice.Active ? -184 : -160);
        foreach (var (i, clock) in Clocks.Children.Index())
            (clock.Position, clock.Scale) = isTall
                ? (new Vector2(188 * i - 252, row), new Vector2(0.95f))
                : (new Vector2(138 * (i / 2) - 364, -48 - 34 * (i % 2)), new Vector2(0.9f));
    }

    protected override void OnEnable()
    {
        Hear(UserEvents.OnExperienceChangedInPoker, GainExperience);
        Hear(GamesControllerEvents.OnGameActivated, ShowLevel);
    }

    /// <summary>
    /// Shows rewards that the player's last table has kept to itself: the result of a cup covers that table until it closes.
    /// </summary>
    protected override void OnStart()
    {
        m_HasClimbed |= LevelUps.Instance.HasUnseen;
        if (LevelUps.Instance.ShownLevel is > 0 and var level) LevelMark.Level = level;
        if (GamesController.Instance.Active is { } game) ShowLevel(game);
    }

    private void GainExperience(ExperienceData gained, string gameId)
    {
        if (gameId != m_GameId) return;
        Experience.Show(gained);
        // A mission claimed at the table, for example, may have brought a level since the last hand.
        m_HasClimbed |= gained.TimesLeveledUp > 0 || LevelUps.Instance.HasUnseen;
        if (gained.TimesLeveledUp == 0 && GamesController.Instance.Active is { } game) ShowLevel(game);
    }

    /// <summary>Shows the new level as soon as the experience has filled its bar. The rewards follow.</summary>
    private void ReachLevel()
    {
        if (UserManager.Instance.Information.Level is var level && level > LevelMark.Level) LevelMark.Rise(level);
        if (GamesController.Instance.Active is { } game) ShowLevel(game);
    }

    /// <summary>
    /// Shows the reward for a new level at the table where the player has reached it. The server has already paid the reward, together with
    /// the experience.
    /// </summary>
    private void ShowLevel(BaseGame game)
    {
        // Another table or the lobby may have celebrated a new level.
        if (LevelUps.Instance.ShownLevel > LevelMark.Level) LevelMark.Level = LevelUps.Instance.ShownLevel;
        if (!m_HasClimbed || game.GameId != m_GameId) return;
        m_HasClimbed = false;
        ShowWhenFree(ShowPaid);
    }

    /// <summary>Shows the new level, its rewards and then what it has opened, one after the other, each when the table is free for it.</summary>
    private void ShowPaid()
    {
        var reward = LevelUps.Instance.Next();
        if (LevelUps.Instance.ShownLevel > LevelMark.Level) LevelMark.Rise(LevelUps.Instance.ShownLevel);
        if (reward is not null) PopupManager.Instance.Show(reward with { IsOverHand = true });
        else if (LevelUps.Instance.NextOpening() is { } opened) opened.Tell();
        else return;
        ShowWhenFree(ShowPaid);
    }

    /// <summary>
    /// Shows a banner as soon as the player sees this table and <see cref="Attention"/> allows a celebration. If they leave the table earlier,
    /// the next table or the lobby shows the remaining rewards for new levels.
    /// </summary>
    public void ShowWhenFree(Action show) => Run(WaitToShow(show));

    private IEnumerator WaitToShow(Action show)
    {
        yield return new Until(() => PopupManager.Instance.TableOnScreen?.GameId == m_GameId && !SceneLoadManager.Instance.IsLoadingScene
            && Attention.IsFreeFor(Unasked.Celebration));
        show();
    }
}
