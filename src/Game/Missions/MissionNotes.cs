using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>
/// Shows a note at a table when a mission has advanced: it slides in above the chat, its bar grows, and it leaves again. If a hand advances
/// several missions, the one closest to its end is shown, and of several finished ones the last on the list. Progress that is reported
/// while a note is on the screen gets no note of its own. While it is the player's turn, no note appears. In the lobby, notes are shown
/// only for hunts, since the lobby's side games count for hunts, too.
/// </summary>
public sealed class MissionNotes : PlayerManager<MissionNotes>, IUpdate
{
    /// <summary>Seconds during which progress is collected for one note.</summary>
    internal const float GATHERS = 0.2f;

    /// <summary>Seconds after which progress is no longer worth a note.</summary>
    private const float OLD = 15;

    private (Mission Mission, long Before)? m_Next;
    private double m_Since;
    private MissionNote? m_Shown;

    public void Update()
    {
        // In tall windows, the buttons for bets and the controls for a raise reach up to the note.
        if (m_Shown is not null && WindowShape.IsTall && PopupManager.Instance.TableOnScreen is { WaitsForPlayer: true, IsChoosingAmount: true })
        {
            m_Shown.Leave();
            m_Shown = null;
        }
        if (m_Next is not { } next || Stage.Current.Time.Real - m_Since is var age && age < GATHERS || m_Shown is { IsDestroyed: false }) return;
        if (age > OLD || next.Mission.IsClaimed || next.Mission.IsDone && !AnnouncesEnd(next.Mission)) m_Next = null;
        else if (PopupManager.Instance.TableOnScreen is not null && Attention.IsFreeFor(Unasked.TableNote)
            && Stage.Current.Root.Find<TablePlaces>().FirstOrDefault() is { IsActiveInTree: true } table)
        {
            m_Next = null;
            table.Add(m_Shown = new MissionNote(next.Mission, next.Before));
            Attention.Latest = m_Shown;
        }
        else if (Attention.IsFreeFor(Unasked.LobbyNote) && AnnouncesEnd(next.Mission)
            && !PopupManager.Instance.IsPopupOpen<MissionCollectionPopup>() && !NotificationManager.Instance.IsLetterOpen)
        {
            m_Next = null;
            Stage.Current.Root.Add(m_Shown = MissionNote.InLobby(next.Mission, next.Before));
            Attention.Latest = m_Shown;
        }
    }

    /// <summary>
    /// Whether the note also announces that the mission is done. This is true for missions of a hunt. For all other missions the player
    /// gets a letter instead.
    /// </summary>
    internal static bool AnnouncesEnd(Mission mission) => MissionCollectionManager.Instance.ControllerOf(mission) is MansionHuntController;

    protected override void OnCreate()
    {
        Hear(MissionEvents.OnMissionProgressUpdated, Record);
        HearAny(PopupEvents.OnRewardShown, GiveWay);
    }

    private void Record(Mission mission, long before)
    {
        if (m_Shown is { IsDestroyed: false }) return;
        // When the dog has reached the mansion, the hunt's other missions can't be claimed any more.
        if (MissionCollectionManager.Instance.ControllerOf(mission) is MansionHuntController { IsCompleted: true }) return;
        if (mission.Progress <= before || !AnnouncesEnd(mission) && (mission.IsDone || ThirdOf(mission, mission.Progress) == ThirdOf(mission, before))) return;
        if (m_Next is null) m_Since = Stage.Current.Time.Real;
        if (m_Next is not { } other || RankOf(mission).CompareTo(RankOf(other.Mission)) > 0) m_Next = (mission, before);
    }

    /// <summary>
    /// Returns which third of the mission the progress has reached. Only a new third is worth a note, since most missions advance with each
    /// hand. Hunts show every step.
    /// </summary>
    private static long ThirdOf(Mission mission, long progress) => 3 * progress / mission.Target;

    private static (double Part, int Order) RankOf(Mission mission) => mission.IsDone
        ? (1, mission.DisplayOrder)
        : (mission.Progress / (double)mission.Target, -mission.DisplayOrder);

    private void GiveWay() => m_Shown?.Leave();
}

internal sealed class MissionNote : Node
{
    private const float WIDTH = 530, HEIGHT = 100;
    private const float SMALLER = 0.86f;
    private const float COMES = 0.33f, GROWS_AFTER = 0.25f, GROWS = 0.5f, STAYS = 2, GOES = 0.2f;

    private static readonly Vector2 m_OverTalk = new(242, 184), m_BesideButtons = new(967, 54), m_BesideGames = new(-380, -180);

    private readonly Frame m_Paper = new("ui/frame_panel") { Size = new Vector2(WIDTH, HEIGHT) };
    private readonly Vector2 m_Place, m_Away;
    private readonly ProgressBar m_Bar = new(WIDTH - 130, 30) { Position = new Vector2(42, -20) };
    private readonly (long Before, long Now, long Target) m_Steps;
    private readonly long m_Paws;

    /// <summary>
    /// Places the note above the chat. In tall windows players sit lower, so the note is beside the buttons in the corner there. This
    /// way it covers no player, purse or button.
    /// </summary>
    public MissionNote(Mission mission, long before)
        : this(mission, before, WindowShape.IsTall ? m_BesideButtons : m_OverTalk, m_OverTalk with { X = -m_OverTalk.X })
    {
        (Anchor, Layer) = (Anchors.BottomLeft, UiLayers.Hud);
        m_Paper.Scale = new Vector2(SMALLER);
    }

    private MissionNote(Mission mission, long before, Vector2 place, Vector2 away)
    {
        (m_Place, m_Away, m_Paper.Position) = (place, away, away);
        m_Steps = (before, mission.Progress, mission.Target);
        m_Paws = mission.Rewards.FirstOrDefault(static reward => reward.Type == MissionRewards.HUNT_POINTS)?.Value ?? 0;
        Name = "MissionNote";
        var icon = MissionCollectionManager.Instance.ControllerOf(mission) is MansionHuntController hunt ? hunt.PointsIcon : mission.Icon;
        m_Paper.Add(new Image(icon) { Size = new Vector2(70), X = -WIDTH / 2 + 56 });
        m_Paper.Add(new Label(mission.TitleText, TextLook.Plain, 26)
        { Pivot = Anchors.Left, Position = new Vector2(-WIDTH / 2 + 106, 21), MaxWidth = WIDTH - 130 });
        m_Paper.Add(m_Bar);
        m_Bar.SetProgress(before, mission.Target);
        Add(m_Paper);
    }

    /// <summary>
    /// Creates a note at the lobby's right side, above any popup. The left side stays free for the lucky dice and the tower.
    /// </summary>
    public static MissionNote InLobby(Mission mission, long before) =>
        new(mission, before, m_BesideGames, m_BesideGames with { Y = HEIGHT }) { Anchor = Anchors.TopRight, Layer = UiLayers.Notices };

    public void Leave() => m_Paper.TweenPosition(m_Away, GOES, Ease.InQuad).Replacing().OnComplete(Destroy);

    protected override bool Arranges => true;
    protected override void Arrange() => Y = AnchorMin.Y == 0 ? TablePlaces.TalkIsHigherBy : 0;

    protected override void OnStart()
    {
        m_Paper.TweenPosition(m_Place, COMES, Ease.OutBack);
        this.DelayedAction(() => m_Bar.SetProgress(m_Steps.Before, m_Steps.Now, m_Steps.Target), COMES + GROWS_AFTER);
        if (m_Steps.Now >= m_Steps.Target) this.DelayedAction(Finish, COMES + GROWS_AFTER + GROWS);
        this.DelayedAction(Leave, COMES + GROWS_AFTER + STAYS + (m_Steps.Now >= m_Steps.Target ? 1 : 0));
    }

    /// <summary>Replaces the full bar by the reward.</summary>
    private void Finish()
    {
        m_Paper.Picture = Stage.Current.Host.Pictures["ui/frame_panel_now"];
        m_Bar.Active = false;
        m_Paper.Add(new Label(Text.Key("HUNT_FETCH_PAWS", ("AMOUNT", $"{m_Paws}")), TextLook.Gold, 26)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-WIDTH / 2 + 106, -20),
            MaxWidth = WIDTH - 130,
        });
    }
}
