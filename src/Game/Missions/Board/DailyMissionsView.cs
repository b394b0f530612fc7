using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The page with today's missions. Their points fill a bar with chests along it.</summary>
internal sealed class DailyMissionsView : PointsView
{
    private const float WIDTH = 1172;
    private const float BAR = 874, BAR_LEFT = -318, BAR_Y = -42, BAR_RIM = 4;
    private const int BEHIND_LAST_CHEST = 10;

    private readonly Frame m_Fill = new("ui/progress_fill_ember") { Anchor = Anchors.Left, X = BAR_RIM };
    private readonly Node m_Chests = new() { Position = new Vector2(BAR_LEFT, BAR_Y) };

    public DailyMissionsView(MissionController controller) : base(
        controller,
        new MissionListView(controller, NoteShape.Daily, new Vector2(WIDTH, 573), Text.Key("NEW_MISSIONS_AT_MIDNIGHT")) { Y = -128 },
        new PointsCounter("icons/acorn", 108, 64) { Position = new Vector2(-506, 20) })
    {
        Add(new Frame("ui/frame_felt")
        {
            Size = new Vector2(WIDTH, 208),
            Y = 279,
            Content =
            {
                Points,
                new CountdownLabel(TextLook.Plain, 24, () => Times.ShortFormatTimeUntilEnd(controller.SecondsLeft)) { Position = new Vector2(-532, -74) },
                new Frame("ui/slider_track")
                { Pivot = Anchors.Left, Position = new Vector2(BAR_LEFT, BAR_Y), Size = new Vector2(BAR, 26), Content = { m_Fill } },
                m_Chests,
            },
        });
        Add(List);
        Points.Landed += ShowChests;
    }

    /// <summary>
    /// The points at the bar's right end: all that today's missions can bring, but at most a little more than the last chest needs.
    /// </summary>
    private long End => Math.Max(1, Math.Min(
        Controller.Missions.SelectMany(static mission => mission.Rewards)
            .Where(static reward => reward.Type == MissionRewards.ACTIVITY_POINTS)
            .Sum(static reward => reward.Value),
        BEHIND_LAST_CHEST + (Controller.Achievement?.Levels.Select(static level => level.Target).DefaultIfEmpty().Max() ?? 0)));

    protected override void Fill()
    {
        m_Chests.Clear();
        foreach (var level in Controller.Achievement?.Levels ?? [])
        {
            m_Chests.Add(new Node
            {
                X = BAR * Math.Min(1, level.Target / (float)End),
                Content =
                {
                    new Image("ui/slider_knob", 44),
                    new LevelChest(Controller, level, 140, 162, ShowContent) { Y = 4 },
                    new Label(level.Target.ToString(CultureInfo.InvariantCulture), TextLook.Light, 28) { Y = -38 },
                },
            });
        }
        Points.Show(Progress);
        Tween.Kill(m_Fill);
        m_Fill.Size = FillOf(Progress);
        ShowChests();
    }

    protected override void Refresh()
    {
        var points = Progress;
        if (!Points.CountTo(points)) ShowChests();
        Tween.To(m_Fill, static fill => fill.Size, static (fill, size) => fill.Size = size, FillOf(points), 0.17f, Ease.InOutCirc)
            .Delay(PointsCounter.SECONDS_OF_FLIGHT).OnStart(() => m_Fill.Active = points > 0);
    }

    private Vector2 FillOf(long points) => new(Math.Max(18, (BAR - 2 * BAR_RIM) * Math.Min(1, points / (float)End)), 18);

    private void ShowChests()
    {
        m_Fill.Active = Progress > 0;
        foreach (var place in m_Chests.Children)
        {
            var chest = (LevelChest)place.Children[1];
            chest.Show();
            ((Label)place.Children[2]).Look = chest.IsReached ? TextLook.Gold : TextLook.Light;
            (place.Children[0].Grey, place.Children[0].Alpha) = chest.IsReached ? (0, 1) : (1, 0.75f);
        }
    }
}
