using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cups;

public sealed record WaitingRoom(PokerGame Game, Cup Cup) : IPopupArguments<WaitingForPlayersPopup>;

/// <summary>Shown until a cup begins. Each seat has a lantern that lights up when somebody comes.</summary>
public sealed class WaitingForPlayersPopup : BasePopup<WaitingRoom>
{
    /// <summary>How dark the garden is, so that the lanterns shine.</summary>
    public const float NIGHT = 0.6f;

    private const float STEP = 5;
    private const float REST = -340;

    /// <summary>How far below the window the middle of the sheet has to be, so that its sign and its cross are out of sight, too.</summary>
    private const float BELOW = 170;

    private Label m_Time = new("", TextLook.DarkBold, 48);
    private Lanterns? m_Lanterns;
    private Node? m_Sheet, m_Wish;
    private Button? m_Call;
    private Routine? m_Clock;
    private float m_Usual;
    private bool m_IsStarting;

    public override bool DontHideOnQuit => true;
    public override float Dims => NIGHT;
    public override bool ShowsPurse => true;
    public override bool LeavesHud => true;

    protected override Node Build()
    {
        m_Lanterns = new Lanterns(Arguments.Game.Table.Seats.Size);
        // The usual time varies a little, as nobody would believe a number that is always the same.
        m_Usual = Math.Max(STEP, MathF.Round((Arguments.Game.Tournament.Template.AverageWaitTime + 15 * (Random.Shared.NextSingle() - 0.5f)) / STEP) * STEP);
        m_IsStarting = false;
        m_Sheet = MakeSheet();
        m_Wish = new Label(Text.Key("GOOD_LUCK_EVERYBODY"), TextLook.Light, 40) { Name = "GoodLuck", Y = -206, MaxWidth = 1200, Alpha = 0 };
        Fill();
        return new Node { Stretch = 0, Content = { m_Lanterns, m_Sheet, m_Wish } };
    }

    protected override void OnShown()
    {
        Hear(SocialLayerEvents.OnServerStatusChanged, OfferCalls);
        Hear(Arguments.Game.Events.OnUsersUpdated, Fill);
        Hear(Arguments.Cup.Starting, Sink);
        Hear(Arguments.Cup.FailedToStart, Rise);
        m_Clock?.Stop();
        m_Clock = Stage.Current.Root.Run(Count());
        // The players are shown in the lanterns, and take their seats when the cup begins.
        (Arguments.Game.View as PokerView)?.ShowPlayers(false);
    }

    protected override void OnHidden()
    {
        m_Clock?.Stop();
        (Arguments.Game.View as PokerView)?.ShowPlayers(true);
        PopupEvents.OnHideWaitingForPlayersPopup.Raise();
    }

    private Node MakeSheet()
    {
        m_Call = !CanCall ? null : new Button("ui/btn_blue", Text.Key("CALL_FRIENDS"), static () => PopupEvents.OnInviteFriends.Raise(), 38)
        { Name = "CallFriendsButton", Size = new Vector2(290, 108), Position = new Vector2(250, -24) };
        // The clock and the time keep their distance from the left edge.
        var (width, left) = m_Call is null ? (740, -290) : (860, -350);
        m_Time = new Label(m_Time.Text, TextLook.DarkBold, 48) { Name = "TimeElapsed", Pivot = Anchors.Left, Position = new Vector2(left + 52, -10) };
        var sheet = new Frame("ui/frame_popup")
        {
            Name = "WaitingSheet",
            Size = new Vector2(width, 232),
            Y = REST,
            Content =
            {
                new Frame("ui/title_sign")
                {
                    Size = new Vector2(680, 92),
                    Y = 108,
                    Content = { new Label(Text.Key("WAITING_FOR_PLAYERS"), TextLook.Title, 42) { Y = 2, MaxWidth = 480 } },
                },
                new Image("icons/clock", 76) { Position = new Vector2(left, -26) },
                m_Time,
                new Label(Text.Key("USUALLY_ABOUT_X", ("TIME", Times.PrintTimeSpan(m_Usual))), TextLook.Faint, 24)
                { Pivot = Anchors.Left, Position = new Vector2(left + 52, -54), MaxWidth = 380 },
                new CloseButton(PopupManager.Instance.AskToLeave) { Position = new Vector2(width / 2 - 12, 104) },
            },
        };
        if (m_Call is not null) sheet.Add(m_Call);
        return sheet;
    }

    private bool CanCall => PopupEvents.OnInviteFriends.IsHeard && FriendStatus.HasRoom(Arguments.Game);

    /// <summary>
    /// Shows or hides the button for inviting friends, depending on whether there is a free seat and a social connection. The sheet is only
    /// as wide as it has to be.
    /// </summary>
    private void OfferCalls()
    {
        if (m_Sheet is not { } before || CanCall == m_Call is not null) return;
        m_Sheet = MakeSheet();
        m_Sheet.Y = before.Y;
        before.Parent?.Add(m_Sheet);
        before.Destroy();
        MoveSheet();
    }

    private void Fill()
    {
        m_Lanterns?.Light(Arguments.Game.Table.Seats.Players, IsOnScreen);
        OfferCalls();
    }

    /// <summary>Moves the sheet out of the window while the cup is starting, and back to its place if the cup couldn't start.</summary>
    private void MoveSheet()
    {
        if (m_IsStarting) m_Sheet?.TweenY(-Extent.Y / 2 - BELOW, 0.2f, Ease.InQuad).Replacing();
        else m_Sheet?.TweenY(REST, 0.33f, Ease.OutBack).Replacing();
    }

    private void Sink(int seconds)
    {
        m_IsStarting = true;
        MoveSheet();
        m_Wish?.TweenAlpha(1, 0.33f, Ease.Linear).Delay(0.2f).Replacing();
    }

    private void Rise()
    {
        m_IsStarting = false;
        MoveSheet();
        m_Wish?.TweenAlpha(0, 0.1f, Ease.Linear).Replacing();
    }

    private IEnumerator Count()
    {
        for (var seconds = 0; ; seconds++)
        {
            m_Time.Text = Times.PrintTimeSpan(seconds);
            yield return new RealSeconds(1);
            // A cup that is being counted down begins all the same. Leaving now could cost the player the buy-in.
            if (!Arguments.Game.Tournament.IsOver || Arguments.Cup.IsPlayedFor || m_IsStarting) continue;
            CupOffers.TellClosed();
            Arguments.Game.RequestLeave();
            yield break;
        }
    }
}
