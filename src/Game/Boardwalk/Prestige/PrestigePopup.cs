using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Prestige;

/// <summary>Shows the boards as medals on a shelf, with their rewards. The player begins the next board here.</summary>
public sealed class PrestigePopup : BasePopup
{
    private PopupPanel? m_Panel;
    private MedalShelf? m_Medals;
    private Node m_Page = new(), m_Previous = new(), m_Next = new();
    private int m_Shown;

    private static BoardwalkData Board => BoardwalkManager.Instance.BoardwalkData ?? throw new InvalidOperationException("There is no board yet.");

    protected override Node Build()
    {
        (m_Shown, m_Medals, m_Page) = (Board.BoardwalkLevel, new MedalShelf(Board, Turn), new Node());
        (m_Previous, m_Next) = (Arrow(-1), Arrow(1));
        m_Medals.Show(m_Shown, 0);
        Fill();
        return m_Panel = new PopupPanel(Title, Hide)
        {
            Size = new Vector2(1300, 830),
            Y = -14,
            Content =
            {
                m_Medals,
                m_Page,
                m_Previous,
                m_Next,
                new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.Prestige, force: true), 112)
                { Name = "HelpButton", Position = new Vector2(-628, 393) },
            },
        };
    }

    private Text Title => Text.Key("BOARD_X_IN_Y", ("LEVEL", $"{m_Shown}"), ("PLACE", Board.Edition.Name));

    private RoundButton Arrow(int side) => new("ui/btn_round_blue", "icons/arrow_right", () => Turn(side), 92)
    {
        Name = side < 0 ? "PreviousBoard" : "NextBoard",
        Position = new Vector2(652 * side, 172),
        Scale = new Vector2(side, 1),
    };

    private void Turn(int side)
    {
        var next = Math.Clamp(m_Shown + side, 1, Board.BoardCount);
        if (next == m_Shown) return;
        m_Shown = next;
        m_Panel?.TurnTitle(Title, side);
        m_Medals?.Show(next, side);
        m_Page.Clear();
        Fill();
    }

    private void Fill()
    {
        (m_Previous.Active, m_Next.Active) = (m_Shown > 1, m_Shown < Board.BoardCount);
        var own = Board.BoardwalkLevel;
        var done = m_Shown < own ? Board.TotalUpgrades : m_Shown > own ? 0 : Board.UpgradeProgress;
        var isReady = m_Shown == own && Board.CanPrestige;
        m_Page.Add(new Label($"{done} / {Board.TotalUpgrades}", TextLook.DarkBold, 44) { Pivot = Anchors.Left, Position = new Vector2(-590, -280) });
        m_Page.Add(new Label(Text.Key(WordsOf(own, isReady)), TextLook.Faint, 24)
        { Pivot = Anchors.Left, Position = new Vector2(-590, -334), Size = new Vector2(660, 64), Wraps = true, PrefersOneLine = true, LineHeight = 1.2f });
        if (m_Shown < Board.BoardCount)
            m_Page.Add(new Button(isReady ? "ui/btn_orange" : "ui/btn_grey", Text.Key("UPGRADE_BOARDWALK_TO_X", ("LEVEL", $"{m_Shown + 1}")), AskFirst)
            { Name = "PrestigeButton", Size = new Vector2(460, 120), Position = new Vector2(360, -296), Interactable = m_Shown == own });
        // The track is added last, so that its balloons are drawn over everything else.
        m_Page.Add(new PrestigeTrack(Board.MarksOf(m_Shown), done, Board.TotalUpgrades, isReady));
    }

    private string WordsOf(int own, bool isReady) =>
        m_Shown < own ? "BOARD_IS_FINISHED"
        : m_Shown > own ? "BOARD_COMES_LATER"
        : isReady ? "BOARD_IS_READY"
        : own == Board.BoardCount ? Board.UpgradeProgress < Board.TotalUpgrades ? "BOARD_IS_LAST" : "BOARDS_ARE_DONE"
        : "BOARD_IS_OWN";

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
