using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The page of a hunt: the road to the mansion, and the missions that lead there.</summary>
internal sealed class MansionHuntView : PointsView
{
    private enum ButtonState
    {
        None,
        Overview,
        Claim,
        Replay,
    }

    private const float WIDTH = 1172;

    /// <summary>The upper edge of a note's button that explains the mission. The balloon with the explanation opens here.</summary>
    private static readonly Vector2 m_TablesButton = NoteShape.Hunt.Tables!.Value + new Vector2(0, 24);

    private readonly MansionHuntController m_Hunt;
    private readonly HuntLand m_Land;
    private readonly MissionsEnd m_End = new() { Y = -212, Size = new Vector2(WIDTH, 404), Active = false };
    private readonly Node m_Button = new() { Position = new Vector2(136, 134) };
    private readonly InfoBalloon m_Tables = new(leansLeft: true);
    private ButtonState m_State;
    private bool m_HasEnded;

    public MansionHuntView(MansionHuntController hunt) : base(
        hunt,
        new MissionListView(hunt, NoteShape.Hunt, new Vector2(WIDTH, 404)) { Y = -212 },
        new PointsCounter(hunt.PointsIcon, 58, 34, TextLook.Gold) { X = -184 })
    {
        m_Hunt = hunt;
        m_Land = new HuntLand(hunt) { Y = 198, Arrived = ShowButton };
        m_Land.Add(new Label(Title, TextLook.Title, 38)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-558, 144),
            MaxWidth = 540,
        });
        m_Land.Add(new Frame("ui/frame_panel")
        {
            Size = new Vector2(452, 68),
            Position = new Vector2(-332, 82),
            Content =
            {
                Points,
                new CountdownLabel(TextLook.Plain, 25, () =>
                    hunt.HasEnded ? Text.Key("HUNT_ENDED") : Times.ShortFormatTimeUntilEnd(hunt.SecondsLeft)) { X = -8 },
            },
        });
        m_Land.Add(m_Button);
        Add(m_Land);
        Add(List);
        Add(m_End);
        Add(m_Tables);
        List.TablesAsked += NameTables;
    }

    /// <summary>Lets Mr Halvestra explain the hunt.</summary>
    public override void Explain(InfoBalloon help) => TipManager.Instance.ShowTip(TipId.MansionHuntMissions, force: true);

    protected override string? SoundOfPoints => SoundNames.MANSION_HUNT_POINTS_END;
    protected override string? SoundOfFlight(string reward) => MissionRewards.IsPoints(reward) ? SoundNames.MANSION_HUNT_POINTS_FLY : null;

    private Text Title => MissionSide.TitleOf(m_Hunt);

    private ButtonState State => m_Hunt.CanReplayEvent ? ButtonState.Replay
        : !IsOver ? ButtonState.Overview
        : m_Hunt.HasReward ? ButtonState.Claim
        : ButtonState.None;

    /// <summary>Whether the hunt has ended, or the dog has reached the mansion before the player's eyes.</summary>
    private bool IsOver => m_Hunt.HasEnded || m_Hunt.IsCompleted && !m_Land.IsDogOnItsWay;

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(TimeEvents.OnSecondPassed, ShowButton);
    }

    protected override void Fill()
    {
        Points.Show(Progress);
        m_Land.Show();
        ShowButton();
    }

    protected override void Refresh()
    {
        Points.CountTo(Progress);
        m_Land.RunToProgress();
        ShowButton();
    }

    private void NameTables(MissionListItemView note)
    {
        var names = new Column { Spacing = 10, Content = { new Label(note.Mission.DescriptionText, TextLook.Read, 26) { MaxWidth = 460, Wraps = true } } };
        // Several tables may have the same name. It is locked only if all of them are.
        Tournament[] tables =
            [.. note.Mission.Tables.GroupBy(static table => TableFacts.NameOf(table).Value).Select(static same => same.MinBy(static table => table.Locked)!)];
        if (tables.Length > 0) names.Add(new Label(Text.Key("PLAY_IN"), TextLook.DarkBold, 26));
        foreach (var table in tables)
            names.Add(table.Locked
                ? new Row { Spacing = 10, Content = { new Label(TableFacts.NameOf(table), TextLook.Faint, 26), new Image("icons/lock", 28) } }
                : new Label(TableFacts.NameOf(table), TextLook.Read, 26));
        m_Tables.Position = ToLocal(note.ToWorld(m_TablesButton));
        m_Tables.Show(note.Mission.TitleText, names);
    }

    private void ShowButton()
    {
        // When the hunt is over or won and no mission is left to claim, a message replaces the missions.
        m_End.Active = IsOver && m_Hunt.ClaimableCount == 0;
        List.Active = !m_End.Active;
        if (m_End.Active)
            m_End.Show(
                Text.Key(m_Hunt.HasEnded ? "X_MANSION_HUNT_HAS_ENDED" : "YOU_COMPLETED_X_MANSION_HUNT", ("TYPE", Title)),
                Text.Key(m_Hunt.HasReward ? "MANSION_HUNT_PLEASE_CLAIM_YOUR_REWARD"
                    : !m_Hunt.HasClaimedReward ? "MANSION_HUNT_TRY_AGAIN_NEXT_TIME"
                    : m_Hunt.CanReplayEvent ? "HUNT_PLAY_AGAIN"
                    : "MANSION_HUNT_REWARD_CLAIMED"));
        if (m_HasEnded != m_Hunt.HasEnded)
        {
            // The notes are updated when the hunt ends, since they then no longer lead to a table.
            m_HasEnded = m_Hunt.HasEnded;
            List.ReOrderList();
        }
        if (m_State == State) return;
        m_State = State;
        m_Button.Clear();
        if (m_State == ButtonState.None) return;
        var button = m_State switch
        {
            ButtonState.Claim =>
                new Button("ui/btn_orange_small", Text.Key("CLAIM_REWARDS"), () => MissionClaims.Instance.ClaimReward(m_Hunt), 28) { IsArmed = true },
            ButtonState.Replay => new Button("ui/btn_blue_small", Text.Key("REPLAY"), () => MansionHunts.Instance.Replay(m_Hunt), 28),
            _ => new Button("ui/btn_blue_small", Text.Key("SHOW_REWARDS"), () => PopupManager.Instance.Show(new HuntRewards(m_Hunt)), 28),
        };
        (button.Name, button.Size) = ("HuntButton", new Vector2(264, 80));
        m_Button.Add(button);
    }
}
