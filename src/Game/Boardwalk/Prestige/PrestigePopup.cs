using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.Prestige;

/// <summary>The boards in a row like medals on a shelf, with what each of them brings. From here the next one is begun.</summary>
public sealed class PrestigePopup : BasePopup
{
    private const int MOST_SHOWN = 2;

    private int m_Shown;

    private static BoardwalkData Board => BoardwalkManager.Instance.BoardwalkData ?? throw new InvalidOperationException("There is no board yet.");

    protected override Node Build()
    {
        m_Shown = Board.BoardwalkLevel;
        var page = new Node();
        Fill(page);
        return new PopupPanel(Text.Key("YOUR_BOARDS"), Hide)
        {
            Size = new Vector2(1300, 830),
            Y = -14,
            Content = { page, Arrow(-1, page), Arrow(1, page) },
        };
    }

    private RoundButton Arrow(int side, Node page) => new("ui/btn_round_blue", "icons/arrow_right", () => Turn(side, page), 92)
    {
        Name = side < 0 ? "PreviousBoard" : "NextBoard",
        Position = new Vector2(652 * side, 172),
        Scale = new Vector2(side, 1),
    };

    private void Turn(int side, Node page)
    {
        var next = Math.Clamp(m_Shown + side, 1, Board.BoardCount);
        if (next == m_Shown) return;
        m_Shown = next;
        page.Clear();
        Fill(page);
    }

    private void Fill(Node page)
    {
        var own = Board.BoardwalkLevel;
        for (var number = Math.Max(1, m_Shown - MOST_SHOWN); number <= Math.Min(Board.BoardCount, m_Shown + MOST_SHOWN); number++) page.Add(Medal(number, own));
        var done = m_Shown < own ? Board.TotalUpgrades : m_Shown > own ? 0 : Board.UpgradeProgress;
        page.Add(Way(done));
        page.Add(new Label($"{done} / {Board.TotalUpgrades}", TextLook.DarkBold, 44) { Pivot = Anchors.Left, Position = new Vector2(-590, -280) });
        var isReady = m_Shown == own && Board.CanPrestige;
        page.Add(new Label(Text.Key(m_Shown != own ? m_Shown < own ? "BOARD_IS_FINISHED" : "BOARD_COMES_LATER" : isReady ? "BOARD_IS_READY" : own == Board.BoardCount ? "BOARD_IS_LAST" : "BOARD_IS_OWN"), TextLook.Faint, 24)
        { Pivot = Anchors.Left, Position = new Vector2(-590, -334), Size = new Vector2(660, 64), Wraps = true, PrefersOneLine = true, LineHeight = 1.2f });
        if (m_Shown != own || own == Board.BoardCount) return;
        page.Add(new Button(isReady ? "ui/btn_orange" : "ui/btn_grey", Text.Key("UPGRADE_BOARDWALK_TO_X", ("LEVEL", $"{own + 1}")), AskFirst)
        { Name = "PrestigeButton", Size = new Vector2(460, 120), Position = new Vector2(360, -296) });
    }

    private Node Medal(int number, int own)
    {
        var (way, isDone) = (number - m_Shown, number < own || number == own && Board.CanPrestige);
        var medal = new Node { Position = new Vector2(way * 214 + Math.Sign(way) * 54, 186 + (way == 0 ? 6 : -14)) };
        if (way == 0) medal.Add(new Image("fx/rays", 520) { Tint = "#F2C264", Alpha = 0.5f });
        medal.Add(new Image($"board/level_{number}{(isDone ? "_complete" : "")}", way == 0 ? 290 : 176 - 22 * Math.Abs(way)) { Grey = number > own ? 0.75f : 0, Alpha = number > own ? 0.6f : 1 });
        if (number > own) medal.Add(new Image("icons/lock", 64) { Y = -4 });
        return medal;
    }

    private Frame Way(int done)
    {
        const float WIDTH = 1040;
        var whole = Math.Max(1, Board.TotalUpgrades);
        var felt = new Frame("ui/frame_felt") { Size = new Vector2(1180, 250), Y = -96 };
        var bar = new ProgressBar(WIDTH, 47) { FillPicture = "ui/progress_fill_fern", Y = -56, ShowsText = false };
        bar.SetProgress(done, whole);
        felt.Add(bar);
        foreach (var mark in Board.MarksOf(m_Shown))
        {
            var (x, isLast, isReached) = (-WIDTH / 2 + WIDTH * mark.Upgrades / whole, mark.Upgrades == whole, done >= mark.Upgrades);
            felt.Add(new Image(RewardType.Of(mark.Prize).Picture) { Size = new Vector2(isLast ? 130 : 84), Position = new Vector2(x, isLast ? 52 : 38), Alpha = isReached && !isLast ? 0.5f : 1 });
            if (mark.Prize.Amount > 1) felt.Add(new Label($"x{mark.Prize.Amount}", TextLook.Light, 26) { Position = new Vector2(x + 38, 6) });
            felt.Add(new Image(isReached ? "board/mark_on" : "board/mark_off", 58) { Position = new Vector2(x, -56) });
            felt.Add(new Label(mark.Upgrades.ToString(CultureInfo.InvariantCulture), TextLook.Light, 22) { Position = new Vector2(x, -98) });
        }
        return felt;
    }

    private void AskFirst()
    {
        if (!Board.CanPrestige)
        {
            _ = BoardwalkManager.Instance.PrestigeBoard();
            return;
        }
        PopupManager.Instance.Show(new DecisionPopupParams
        {
            Title = Text.Key("PRESTIGE_CONFIRMATION_TITLE"),
            Message = Text.Key("PRESTIGE_CONFIRMATION_MESSAGE"),
            YesText = Text.Key("YES"),
            NoText = Text.Key("NO"),
            YesAction = () =>
            {
                Hide();
                _ = BoardwalkManager.Instance.PrestigeBoard();
            },
        });
    }
}
