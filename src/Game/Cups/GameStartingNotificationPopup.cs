using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

public sealed record GameStartingNotification(int Seconds) : IPopupArguments<GameStartingNotificationPopup>
{
    /// <summary>
    /// The end of the countdown, in seconds of <see cref="GameTime.Real"/>. The countdown may already be running when the table comes onto
    /// the screen.
    /// </summary>
    public double EndsAt { get; } = Stage.Current.Time.Real + Seconds;
}

/// <summary>A board on two chains that drops from the upper edge and counts down to the beginning of the cup.</summary>
public sealed class GameStartingNotificationPopup : BasePopup<GameStartingNotification>
{
    private const float ABOVE = 460;

    /// <summary>How much lower the board hangs in tall windows, where the tiles of the other tables are above it.</summary>
    private const float LOWER = 70;

    private const float CHAIN = 165;

    private Label m_Number = new("", TextLook.Hero, 118);
    private Node? m_Board;

    public override PopupKind Kind => PopupKind.Scene;
    public override bool DontHideOnQuit => true;
    public override float Dims => WaitingForPlayersPopup.NIGHT;
    public override bool SharesLight => true;
    public override bool LeavesHud => true;

    protected override Node Build()
    {
        m_Number = new Label("", TextLook.Hero, 118) { Name = "Countdown", Position = new Vector2(204, -2) };
        m_Board = MakeBoard();
        return new Node { Stretch = 0, Content = { m_Board } };
    }

    protected override void OnAppeared()
    {
        m_Board?.TweenY(WindowShape.IsTall ? -LOWER : 0, 0.33f, Ease.OutBack);
        m_Board?.Run(Count(Arguments.EndsAt));
    }

    private Node MakeBoard() => new()
    {
        Anchor = Anchors.Top,
        Y = ABOVE,
        Content =
        {
            Chain(-196, CHAIN),
            Chain(196, CHAIN),
            Chain(-196, 0),
            Chain(196, 0),
            new Frame("ui/frame_popup")
            {
                Size = new Vector2(640, 186),
                Y = -244,
                Content = { new Label(Text.Key("GAME_STARTING_IN"), TextLook.DarkBold, 36)
                { Pivot = Anchors.Left, X = -262, MaxWidth = 350, Wraps = true }, m_Number },
            },
            new Image("wheel/pin", 34) { Position = new Vector2(-196, -164) },
            new Image("wheel/pin", 34) { Position = new Vector2(196, -164) },
        },
    };

    private static Image Chain(float x, float higher) => new("lobby/chain", 190) { Position = new Vector2(x, higher - 64), Rotation = 90 };

    private IEnumerator Count(double end)
    {
        for (var left = (int)Math.Round(end - Stage.Current.Time.Real); left >= 0; left--)
        {
            m_Number.Text = $"{left}";
            m_Number.Scale = new Vector2(1.3f);
            m_Number.TweenScale(1, 0.25f, Ease.OutBack);
            if (IsOnScreen) SoundManager.Instance.PlaySound(SoundNames.TICK);
            yield return new RealSeconds(1);
        }
        // The board goes away at the end, even if the server doesn't begin the cup.
        m_Board?.TweenY(ABOVE, 0.33f, Ease.InQuad).OnComplete(Hide);
    }
}
