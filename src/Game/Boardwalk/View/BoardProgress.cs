using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Prestige;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>The board's emblem, and a bar with the player's progress. A balloon below the bar shows the next reward.</summary>
internal sealed class BoardProgress : Pressable
{
    private const float BAR = 560, HEIGHT = 118;

    private readonly BoardwalkData m_Board;

    public BoardProgress(BoardwalkData board)
    {
        (m_Board, m_Seen, Anchor, Size) = (board, Reached(board), Anchors.TopRight, new Vector2(740, HEIGHT));
        Show();
    }

    private InfoBalloon m_Help = new();
    private Node? m_Next;
    private int m_Seen;

    /// <summary>
    /// The position of this panel, measured from the window's upper right corner. In tall windows, it is below the tabs of the purse.
    /// </summary>
    public static Vector2 Home => WindowShape.IsTall ? new(-24, -131 * WindowShape.Grown) : new(-232, -14);

    /// <summary>The distance from the window's upper edge to the lower end of this panel.</summary>
    public static float Foot => HEIGHT * WindowShape.Grown - Home.Y;

    /// <summary>Whether the next reward is shown. Its balloon covers a part of the street.</summary>
    public bool ShowsNext { set => m_Next?.Active = value; }

    protected override void OnPress() => PopupManager.Instance.Show<PrestigePopup>();

    /// <summary>Updates everything after a change of the board.</summary>
    public void Show()
    {
        Clear();
        var (done, reached, whole) = (m_Board.UpgradeProgress, Reached(m_Board), m_Board.TotalUpgrades);
        var bar = new ProgressBar(BAR, 34) { FillPicture = "ui/progress_fill_fern", Position = new Vector2(50, -24), ShowsText = false };
        bar.SetProgress(done, whole);
        foreach (var mark in m_Board.Marks)
        {
            var tick = new Image(reached >= mark.Upgrades ? "board/mark_on" : "board/mark_off", mark.Upgrades == whole ? 54 : 42)
            { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = PlaceOf(mark, whole) };
            bar.Add(tick);
            if (mark.Upgrades > m_Seen && mark.Upgrades <= reached) Reach(tick);
        }
        m_Seen = reached;
        Add(new Frame("ui/frame_panel") { Stretch = 0 });
        if (m_Board.CanPrestige) Add(new Image("fx/glow", 340) { Position = new Vector2(-320, -8), Light = true, Tint = "#FFC65A" });
        Add(new Image(BoardLook.MedalOf(m_Board.BoardwalkLevel, done == whole), 148) { Position = new Vector2(-320, -8) });
        var name = new Label(m_Board.Edition.Name, TextLook.Gold, 32) { MaxWidth = 340 };
        Add(new Row
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-230, 28),
            Spacing = 14,
            Content = { name, new RoundButton("ui/btn_round_blue", "icons/help", Explain, 44) { Name = "BoardHelp" } },
        });
        Add(new Label($"{done} / {whole}", TextLook.Light, 26) { Name = "BoardProgress", Pivot = Anchors.Right, Position = new Vector2(330, 28) });
        Add(bar);
        m_Next = m_Board.Marks.FirstOrDefault(mark => mark.Upgrades > reached) is { } next ? BalloonOf(next, whole) : null;
        if (m_Next is not null) Add(m_Next);
        Add(m_Help = new InfoBalloon(leansLeft: true, hangs: true) { Position = new Vector2(-48, 4) });
    }

    /// <summary>
    /// Returns up to how many upgrades the player has got the rewards. The chest of a finished board waits until they begin the next one.
    /// </summary>
    private static int Reached(BoardwalkData board) => board.CanPrestige ? board.TotalUpgrades - 1 : board.UpgradeProgress;

    /// <summary>Marks a reward that the player has just reached: its mark falls into place, with a light behind it.</summary>
    private static void Reach(Image tick)
    {
        SoundManager.Instance.PlaySound(SoundNames.LEAGUE_CHECKPOINT, oneShot: true);
        var light = new Image("fx/glow", 260) { Light = true, Tint = "#FFC65A" };
        tick.Add(light);
        light.TweenAlpha(0, 0.8f, Ease.InQuad).Delay(0.6f).OnComplete(light.Destroy);
        tick.Scale = new Vector2(3);
        tick.TweenScale(1, 0.4f, Ease.OutBack);
    }

    private void Explain() => m_Help.Show(m_Board.Edition.Name, new Label(Text.Key("BOARD_HELP"), TextLook.Read, 26)
    {
        Size = new Vector2(600, 0),
        Wraps = true,
        LineHeight = 1.35f,
    });

    private static float PlaceOf(BoardMark mark, int whole) => (BAR - 10) * mark.Upgrades / Math.Max(1, whole);

    private Node BalloonOf(BoardMark next, int whole) => new()
    {
        Position = new Vector2(50 - BAR / 2 + PlaceOf(next, whole), -78),
        Content =
        {
            new Image("ui/balloon_tail", 36) { Scale = new Vector2(1, -1), Y = 14 },
            new Frame("ui/balloon") { Size = new Vector2(96, 92), Y = -40, With = { new PointerEvents { Clicked = _ => OnPress() } } },
            new Image(RewardType.Of(next.Prize).Picture) { Size = new Vector2(64), Y = -40 },
        },
    };
}
