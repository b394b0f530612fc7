using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>
/// A letter that Pembrik brings, usually to the lower left corner. At a table in a tall window, the buttons for chat, friends and club are
/// there, so the letter comes to the lower right corner. A letter that soon becomes worthless, such as an invitation to a table, has a wick
/// that burns down. A letter with buttons or a wick is low and wide where the seats leave little room below them, and in tall windows of the
/// lobby.
/// </summary>
internal sealed class BroughtLetter : NotificationToast.Letter
{
    private const float LEFT = 12, AWAY = -940;

    /// <summary>
    /// Distance from the lower edge of the window: in the lobby, at a table above the round buttons, in tall windows above the buttons for
    /// fold, call and raise, and in very tall ones also above the controls for the amount of a raise or a bet.
    /// </summary>
    private const float BOTTOM = 16, OVER_TALK = 106, OVER_ANSWERS = 132, OVER_AMOUNTS = 270;

    /// <summary>Distance from the centre of a tall window down to the seat above the letter.</summary>
    private const float SEAT_BELOW_MIDDLE = 350;

    /// <summary>
    /// Free space around the letter: above it for Pembrik's head, above it for the close button, and next to it for the close button.
    /// </summary>
    private const float ABOVE = 96, CROSS = 30, BESIDE = 20;

    /// <summary>Distance from Pembrik to the letter's left edge, or to its right edge, where the close button is.</summary>
    private const float BEHIND_EDGE = 74, BEFORE_CROSS = 124;

    private const float MOVES = 0.3f, LOOKS_AGAIN = 0.4f;

    private readonly bool m_IsAtTable;
    private readonly BroughtPaper m_Paper;
    private Vector2 m_Home, m_Place;
    private Routine? m_KeepsClear;
    private float m_Grown = 1;
    private bool m_IsSlim, m_IsRight;

    public BroughtLetter(NotificationToast toast, bool isAtTable) : base(toast)
    {
        m_IsAtTable = isAtTable;
        (Anchor, X) = (Anchors.BottomLeft, AWAY);
        Add(m_Paper = new(News, Paper(default), News.Icon?.Invoke(112), Buttons(News.ButtonCount > 1 ? 188 : 196), toast.Leave));
    }

    public override string Sound => SoundNames.PLAYER_JOIN;

    public override void Fit(Vector2 canvas)
    {
        var overAnswers = WindowShape.HasRoomOverAmounts ? OVER_AMOUNTS : OVER_ANSWERS;
        var room = WindowShape.IsTall ? (canvas.Y / 2 - SEAT_BELOW_MIDDLE - overAnswers) / BroughtPaper.HEIGHT : 1;
        m_Grown = Math.Clamp(room, 1, WindowShape.Grown);
        if (WindowShape.IsTall && (!m_IsAtTable || room < 1) && (News.ButtonCount > 0 || News.IsFleeting)) m_Paper.LieLow(m_IsAtTable);
        else m_Paper.StandUp();
        m_IsRight = m_IsAtTable && WindowShape.IsTall;
        m_Home = new Vector2(m_IsRight
            ? canvas.X - (m_Paper.Format.X + CROSS) * m_Grown - LEFT : LEFT, !m_IsAtTable ? BOTTOM : WindowShape.IsTall ? overAnswers : OVER_TALK);
        m_Paper.Pembrik.X = m_IsRight ? m_Paper.Format.X / 2 - BEFORE_CROSS : BEHIND_EDGE - m_Paper.Format.X / 2;
        // If the letter is enlarged, Pembrik's head needs room between the letter and the name of the league.
        if (!m_IsAtTable && WindowShape.IsTall)
            m_Home = canvas - (m_Paper.Format + new Vector2(CROSS + BESIDE, m_Grown > 1 ? ABOVE : 0)) * m_Grown - new Vector2(0, HangingLetter.TopOf(canvas));
        if (m_KeepsClear is null) (Y, Scale) = (m_Home.Y, new Vector2(m_Grown));
    }

    public override void Come()
    {
        Fit(Stage.Current.Screen.Canvas);
        m_Paper.Pembrik.Play("deliver");
        if (!m_IsAtTable) HubEvents.OnPembrikBusy.Raise(true);
        m_Place = FindRoom();
        (X, Y) = (Outside, m_Place.Y);
        this.TweenX(m_Place.X, 0.5f, Ease.OutBack);
        if (!News.IsFleeting) return;
        m_KeepsClear = Run(KeepClear());
        m_Paper.Burn();
    }

    public override void Go(Action gone)
    {
        m_KeepsClear?.Stop();
        Tween.Kill(this);
        this.TweenX(Outside, 0.3f, Ease.InCubic).OnComplete(gone);
    }

    protected override void OnDestroy()
    {
        if (!m_IsAtTable) HubEvents.OnPembrikBusy.Raise(false);
    }

    /// <summary>X position outside the window, on the side that is nearer.</summary>
    private float Outside => m_Place.X > LEFT ? Stage.Current.Screen.Canvas.X + BESIDE : AWAY;

    /// <summary>
    /// Returns the letter's position. An invitation moves away from open popups, while other letters aren't shown until all popups have
    /// closed.
    /// </summary>
    private Vector2 FindRoom()
    {
        if (!News.IsFleeting) return m_Home;
        // Next to an open popup, or to the seats of a small game, there is little room. So the letter shrinks and Pembrik disappears. In the
        // lobby, he returns to his letter box.
        var isSlim = PopupManager.Instance.TopInSight is { } open && (open.Dims > 0 || m_Paper.IsLow);
        if (isSlim != m_IsSlim)
        {
            m_IsSlim = isSlim;
            m_Paper.Pembrik.TweenAlpha(isSlim ? 0 : 1, MOVES).Replacing();
            if (!m_IsAtTable) HubEvents.OnPembrikBusy.Raise(!isSlim);
            this.TweenScale(isSlim ? 1 : m_Grown, MOVES).Replacing();
        }
        var around = new Vector2(BESIDE, isSlim ? CROSS : m_Paper.IsLow ? 0 : ABOVE);
        return InvitationSpace.For(this, (m_Paper.Format + around) * (isSlim ? 1 : m_Grown), m_Home);
    }

    /// <summary>
    /// Moves an invitation away from popups that open while it is shown. It is only valid for seconds, so it can't wait until they close.
    /// </summary>
    private IEnumerator KeepClear()
    {
        while (true)
        {
            yield return new Seconds(LOOKS_AGAIN);
            var place = FindRoom();
            if (place == m_Place) continue;
            m_Place = place;
            this.TweenPosition(place, MOVES, Ease.InOutCubic).Replacing();
        }
    }
}
