using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Missions;

/// <summary>
/// The landscape of a hunt. The dog runs from flag to flag as far as the player's points lead, and finally to the mansion.
/// </summary>
internal sealed class HuntLand : Node
{
    private const float WIDTH = 1172;
    private const float SECONDS_OF_ROAD = 5, STARTS_AFTER = 0.73f;
    private const int FIREWORKS = 3;

    /// <summary>The dog's first place, as a share of the road. The road begins outside the landscape.</summary>
    private const float FIRST_STEP = 0.1f;
    private const float SECONDS_BETWEEN_FIREWORKS = 0.5f;

    private readonly MansionHuntController m_Hunt;
    private readonly List<(Image? Flag, Label Points)> m_Checkpoints = [];
    private readonly HuntDog m_Dog = new();

    /// <summary>The signs with the points of the checkpoints. The dog is drawn behind them.</summary>
    private readonly Node m_Signs = new() { Stretch = 0 };
    private float m_Way;
    private int m_Reached;
    private Routine? m_Jump;

    public HuntLand(MansionHuntController hunt)
    {
        (m_Hunt, Size) = (hunt, new Vector2(WIDTH, 370));
        Add(new Image("hunt/land_" + hunt.Colour, WIDTH));
        Add(new Image("hunt/mansion", 300) { Position = new Vector2(440, 66) });
        if (hunt.Achievement?.Levels is [.., { Chest: { } chest }]) Add(new Image(chest.Drawing, 96) { Position = new Vector2(536, -110) });
        for (var level = 1; level <= hunt.Levels; level++) AddCheckpoint(level);
        Add(m_Dog);
        Add(m_Signs);
        Show();
    }

    /// <summary>Called when the dog has reached the place to which the player's points lead.</summary>
    public Action? Arrived { get; init; }

    /// <summary>Whether the dog hasn't yet reached the place to which the player's points lead.</summary>
    public bool IsDogOnItsWay => m_Way < Way;

    private string ReachedFlag => "hunt/flag_" + m_Hunt.Colour;
    private float Way => m_Hunt.WayOf(m_Hunt.Achievement?.Progress ?? 0);

    /// <summary>Shows the current state without any animation.</summary>
    public void Show()
    {
        Tween.Kill(m_Dog);
        m_Jump?.Stop();
        m_Reached = m_Hunt.Checkpoint;
        Place(Way);
        for (var level = 1; level <= m_Hunt.Levels; level++) ShowCheckpoint(level);
        if (m_Hunt.HasEnded) m_Dog.Sleep();
        else if (m_Hunt.IsCompleted) m_Dog.RestAtMansion();
        else m_Dog.Stand();
    }

    /// <summary>Lets the dog run as far as the player's points lead now.</summary>
    public void RunToProgress()
    {
        var to = Way;
        if (to < m_Way) Show();
        if (to <= m_Way) return;
        // The drawing must be there before the first flag turns.
        _ = Stage.Current.Host.Prepare([ReachedFlag]);
        var run = Tween.To(m_Dog, _ => m_Way, (_, way) => Run(way), to, (to - m_Way) * SECONDS_OF_ROAD, Ease.Linear).OnComplete(Arrive).Replacing();
        // A dog that is already running continues without a pause.
        if (m_Dog.IsRunning) return;
        run.Delay(PointsCounter.SECONDS_OF_FLIGHT + STARTS_AFTER).OnStart(m_Dog.Run);
        // Before it runs, the dog jumps when the points land. If they lead to a checkpoint, it jumps for joy only there.
        m_Jump?.Stop();
        m_Jump = m_Dog.DelayedAction(() => m_Dog.Jump(isForJoy: m_Hunt.Checkpoint == m_Reached), PointsCounter.SECONDS_OF_FLIGHT);
    }

    private void AddCheckpoint(int level)
    {
        var isMansion = level == m_Hunt.Levels;
        var place = HuntRoad.At(level / (float)m_Hunt.Levels);
        var flag = isMansion ? null : new Image("hunt/flag_ahead", 92) { Position = place + new Vector2(14, 50) };
        var points = new Label(m_Hunt.GetMansionHuntPointsPerLevel(level).ToString(CultureInfo.InvariantCulture), TextLook.Plain, 24);
        if (flag is not null) Add(flag);
        m_Signs.Add(new Frame("ui/label")
        { Size = new Vector2(84, 36), Position = isMansion ? new Vector2(440, -108) : place + new Vector2(-6, -28), Content = { points } });
        m_Checkpoints.Add((flag, points));
    }

    private void ShowCheckpoint(int level)
    {
        var (flag, points) = m_Checkpoints[level - 1];
        flag?.Show(level <= m_Reached ? ReachedFlag : "hunt/flag_ahead");
        points.Look = level <= m_Reached ? TextLook.Gold : TextLook.Plain;
    }

    private void Place(float way)
    {
        m_Way = way;
        m_Dog.Position = HuntRoad.At(Math.Max(way, FIRST_STEP)) - new Vector2(0, 8);
    }

    private void Run(float way)
    {
        Place(way);
        if (m_Reached >= m_Hunt.Levels || way < (m_Reached + 1) / (float)m_Hunt.Levels - 0.0001f) return;
        var level = ++m_Reached;
        SoundManager.Instance.PlaySound(SoundNames.PEMBRIK_CHECKPOINT_REACHED);
        if (level == m_Hunt.Levels) return;
        m_Dog.Jump();
        if (m_Checkpoints[level - 1].Flag is { } flag)
            flag.TweenScale(new Vector2(0, 1), 0.15f, Ease.InQuad).OnComplete(() =>
            {
                ShowCheckpoint(level);
                flag.TweenScale(1, 0.15f, Ease.OutQuad);
            });
    }

    private void Arrive()
    {
        Arrived?.Invoke();
        if (!m_Hunt.IsCompleted)
        {
            if (m_Hunt.HasEnded) m_Dog.Sleep();
            else m_Dog.Stand();
            return;
        }
        m_Dog.ReachMansion();
        ShowCheckpoint(m_Hunt.Levels);
        for (var i = 0; i < FIREWORKS; i++)
            this.DelayedAction(
                () => FireworkManager.Instance.PlayFirework(new Vector2(420 + Random.Shared.Next(-160, 160), 260)),
                i * SECONDS_BETWEEN_FIREWORKS);
    }
}
