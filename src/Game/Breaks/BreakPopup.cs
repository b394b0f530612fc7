using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Breaks;

/// <param name="Until">Server seconds; 0 if unknown.</param>
public sealed record Break(long Until) : IPopupArguments<BreakPopup>;

/// <summary>Shows the sleeping village while the player takes a break. The popup can't be closed.</summary>
public sealed class BreakPopup : BasePopup<Break>, IUrgentPopup
{
    private Label? m_Left;
    private Node? m_Night;
    private Node? m_Morning;
    private Node m_Panel = new();

    public override PopupKind Kind => PopupKind.Screen;
    public override bool DontHideOnQuit => true;

    private long SecondsLeft => TimeManager.Instance.SecondsUntil(Arguments.Until);

    protected override Node Build()
    {
        var hasEnd = Arguments.Until > 0;
        m_Left = new Label("", TextLook.Gold, 76) { Name = "TimeLeft", Y = 28, MaxWidth = 960, Active = hasEnd };
        var end = PlayerDays.ClockAt(Arguments.Until);
        m_Night = new Node
        {
            Name = "Night",
            Content =
            {
                new Label(Text.Key("SELF_EXCLUSION_POPUP_TITLE"), TextLook.Title, 52) { Y = hasEnd ? 176 : 120, MaxWidth = 960 },
                new Label(Text.Key("BREAK_LASTS_UNTIL", ("DATE", Times.Moment(end))), TextLook.Soft, 28)
                { Y = 112, MaxWidth = 960, Active = hasEnd },
                m_Left,
                new Label(Text.Key("SELF_EXCLUSION_POPUP_DESCRIPTION_NEW"), TextLook.Light, 27)
                { Y = hasEnd ? -52 : 24, Size = new Vector2(900, 70), Wraps = true, Align = Anchors.Centre },
                new Button("ui/btn_blue", Text.Key("SELF_EXCLUSION_RESPONSIBLE_GAMING"), SelfExcludeManager.Instance.SelfExclude, 36)
                {
                    Name = "HelpButton", Size = new Vector2(440, 108), Position = new Vector2(-232, -160),
                },
                new Button("ui/btn_naked", Text.Key("SELF_EXCLUSION_POPUP_EXIT_BUTTON"), ApplicationManager.Instance.QuitGame, 36)
                {
                    Name = "QuitButton", Size = new Vector2(440, 108), Position = new Vector2(232, -160),
                },
            },
        };
        m_Morning = new Node
        {
            Name = "Morning",
            Active = false,
            Content =
            {
                new Label(Text.Key("GOOD_MORNING"), TextLook.Title, 64) { Y = 90, MaxWidth = 960 },
                new Button("ui/btn_orange", Text.Key("COME_IN"), ApplicationManager.Instance.RestartGame, 46)
                { Name = "ComeInButton", Size = new Vector2(480, 124), Y = -90, IsArmed = true },
            },
        };
        var cat = new Image("account/cat", 230) { Anchor = Anchors.TopRight, Pivot = Anchors.Bottom, Position = new Vector2(-180, -14) };
        // The cat breathes in its sleep.
        cat.TweenScale(new Vector2(1, 1.03f), 2, Ease.InOutSine).Forever(Rounds.Yoyo);
        m_Panel = new Frame("ui/frame_panel") { Y = -156, Size = new Vector2(1060, 500), Content = { cat, m_Night, m_Morning, new OtherPlayerButton() } };
        CountDown();
        return new Node { Stretch = 0, Content = { new Sky(), m_Panel } };
    }

    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, CountDown);

    protected override void Arrange() => m_Panel.Scale = new Vector2(WindowShape.Grown);

    private void CountDown()
    {
        if (m_Left is null || m_Night is null || m_Morning is null || Arguments.Until == 0) return;
        m_Left.Text = Times.ShortFormatTimeForTimersWithSeconds(SecondsLeft);
        m_Night.Active = SecondsLeft > 0;
        m_Morning.Active = !m_Night.Active;
    }

    /// <summary>A night sky that covers a window of any shape.</summary>
    private sealed class Sky : Node
    {
        private static readonly Vector2 m_Drawn = new(2560, 1440);
        private readonly Image m_Night = new("account/night");

        public Sky()
        {
            Stretch = 0;
            Add(new Shade("#0B1526") { Stretch = 0 });
            Add(m_Night);
        }

        protected override bool Arranges => true;

        protected override void Arrange() => m_Night.Size = m_Drawn * Math.Max(Extent.X / m_Drawn.X, Extent.Y / m_Drawn.Y);
    }
}
