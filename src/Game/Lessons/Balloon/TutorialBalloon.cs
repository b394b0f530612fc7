using System.Numerics;
using Quillfern.Cards;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons.Table;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>Lights something at a table and says what there is to see or to do. The server pauses the table meanwhile.</summary>
public sealed class TutorialBalloon : Node, IUpdate
{
    private const float LOOK_SECONDS = 0.2f, LEAVE_SECONDS = 0.15f;
    private const float NOD = 10, HOP = 34, HOP_SECONDS = 0.4f;

    private readonly PokerGame m_Game;
    private readonly Light m_Light;
    private readonly Haste m_Shown = new();
    private readonly Image m_Arrow = new("lessons/pointer", 74) { Name = "LessonArrow" };
    private readonly Node m_Mascot = new();
    private readonly RoundButton m_Leave = new("ui/btn_round_red", "icons/leave", PopupManager.Instance.AskToLeave)
    { Name = "LeaveLessonButton", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre };
    private Node m_Speech = new();
    private TutorialBalloonParams m_Params = new("");
    private readonly List<Node> m_Lit = [], m_Second = [], m_Free = [], m_TableCards = [], m_Sign = [];
    private readonly List<List<Node>> m_OpenCards = [];

    /// <summary>The places that the balloon should leave visible: those of all cards, and the second place that is lit.</summary>
    private readonly List<Box> m_Cards = [];
    private Vector2 m_Direction;
    private float m_Hop;
    private double m_NextLook;
    private int m_Texts;

    public TutorialBalloon(PokerGame game)
    {
        m_Game = game;
        (Stretch, Layer, Active) = (0, UiLayers.Lessons, false);
        m_Light = new Light { Pressed = Press };
        Hear(game.Events.OnDecisionRefused, () => m_Hop = 1);
        Add(m_Light, m_Mascot, m_Arrow, m_Speech, m_Leave);
    }

    /// <summary>Happens when the player has closed the balloon.</summary>
    public AsyncEvent OnClose { get; } = new();

    /// <summary>Lies over the table for a moment when the player has closed the balloon, and catches hasty presses.</summary>
    internal HasteGuard Guard { get; } = new() { Layer = UiLayers.Lessons };

    public void Show(TutorialBalloonParams shown)
    {
        m_Params = shown;
        m_Shown.Begin(Haste.LONG);
        (m_Light.LetsThrough, m_Light.Meaning) = (!shown.Closable, shown);
        Look();
        m_Light.Turn(LessonPlace.BoxOf(m_Lit, this));
        Active = true;
        m_Arrow.Active = false;
        Write();
        (m_Speech.Alpha, m_Speech.Scale) = (0, new Vector2(0.85f));
        m_Speech.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.1f);
        m_Speech.TweenScale(1, 0.33f, Ease.OutBack);
        m_Mascot.Clear();
        m_Mascot.Active = shown.ShowMrHalvestra;
        if (!shown.ShowMrHalvestra) return;
        var host = new Mascot("host", new Vector2(380, 575))
        { Position = new Vector2(-920, -430), Scale = new Vector2(0.9f), MeetsPointer = false };
        m_Mascot.Add(host);
        host.Play("explain");
        host.TweenX(-540, 0.4f, Ease.OutQuad);
    }

    /// <param name="manualClose">Whether the lesson closes the balloon, and not the player.</param>
    public void Close(bool manualClose)
    {
        if (!manualClose)
        {
            OnClose.Invoke();
            Guard.Begin(Haste.LONG);
        }
        if (Active) FadeSpeech();
        Active = false;
    }

    public void Update()
    {
        // The balloon is as high as its words need, so a change of language needs another one.
        if (m_Texts != Texts.Version) Write();
        if (Stage.Current.Time.Scaled >= m_NextLook) Look();
        var lit = LessonPlace.BoxOf(m_Lit, this);
        if (lit is { } place)
        {
            if (m_Light.IsDark) m_Light.Turn(place);
            else m_Light.MoveTo(place);
        }
        // When the player presses the button that the speech is about, that button disappears a moment before the lesson closes the balloon.
        var isPressed = lit is null && !m_Params.Closable;
        if (isPressed && !m_Light.IsDark) m_Light.Turn(null);
        m_Speech.Active = !isPressed;
        m_Light.Free.Clear();
        foreach (var cards in m_OpenCards)
            if (LessonPlace.BoxOf(cards, this) is { } open) m_Light.Free.Add(open);
        m_Light.Second = LessonPlace.BoxOf(m_Second, this);
        m_Arrow.Active = lit is not null;
        Place(lit);
        Stage.Current.KeepFullFrameRate();
        m_Hop = Math.Max(0, m_Hop - Stage.Current.Time.Delta / HOP_SECONDS);
        var nod = MathF.Abs(MathF.Sin((float)Stage.Current.Time.Scaled * MathF.PI)) * NOD + MathF.Sin(m_Hop * MathF.PI) * HOP;
        m_Arrow.Position += m_Direction * nod;
        (m_Leave.Position, m_Leave.Scale) = (new Vector2(62, -60) * WindowShape.Grown, new Vector2(WindowShape.Grown));
    }

    protected override void OnEnable() => Hear(Stage.Current.Keyboard.ContinuePressed, GoOn);

    /// <summary>Leaves the words and Mr Halvestra on the table while they fade, so that the light can already show something else.</summary>
    private void FadeSpeech()
    {
        var left = new Node { Stretch = 0, Layer = UiLayers.Lessons, Interactable = false, Content = { m_Speech } };
        left.Add([.. m_Mascot.Children]);
        m_Game.Add(left);
        m_Speech.TweenScale(0.95f, LEAVE_SECONDS, Ease.OutQuad).Replacing();
        left.TweenAlpha(0, LEAVE_SECONDS, Ease.Linear).OnComplete(left.Destroy);
        m_Speech = new();
    }

    private void Write()
    {
        m_Texts = Texts.Version;
        m_Speech.Active = false;
        m_Speech.Destroy();
        Add(m_Speech = new Speech(m_Params, ChancesOf(m_Params)));
    }

    /// <summary>
    /// Closes the balloon when the player presses a key to continue, unless they have to press what is lit or a popup lies over the table.
    /// </summary>
    private void GoOn()
    {
        if (m_Params.Closable && PopupManager.Instance.TopInSight is null) Press(isLit: false);
    }

    /// <summary>
    /// Finds the nodes that matter for the balloon. Called five times a second, since nodes appear and disappear, but searching the whole
    /// table in every frame would take too long.
    /// </summary>
    private void Look()
    {
        m_NextLook = Stage.Current.Time.Scaled + LOOK_SECONDS;
        m_Lit.Clear();
        m_Second.Clear();
        m_Free.Clear();
        m_OpenCards.Clear();
        m_OpenCards.AddRange(LessonPlace.OpenCards(m_Game));
        m_TableCards.Clear();
        m_TableCards.AddRange(m_Game.Find<PokerTableCardsView>().SelectMany(static view => view.Find<PokerCardView>()));
        m_Sign.Clear();
        m_Sign.AddRange(m_Game.Find<LessonSign>());
        if (m_Params.Target is not { } target) return;
        m_Lit.AddRange(target.Find(m_Game));
        m_Free.AddRange(m_Lit);
        if (target.Second is { } second) m_Second.AddRange(second.Find(m_Game));
        if (target.Beside is { } beside) m_Free.AddRange(beside(m_Game));
    }

    private double? ChancesOf(TutorialBalloonParams shown) => shown.Hope is { } hope && m_Game.Table.Seats.User is { } user
        ? HandChances.ToMake(hope, BestHand.CardsOf(user.UserCards, m_Game.Table.TableCards)) : null;

    private void Press(bool isLit)
    {
        // A press right after the words have appeared was meant for the previous ones.
        if (!m_Shown.IsOver) return;
        if (isLit && m_Params.Target?.Opens is { } open) open();
        else if (m_Params.Closable) Close(manualClose: false);
        else m_Hop = 1;
    }

    /// <summary>Puts the balloon beside what is lit, or near the middle if nothing is lit.</summary>
    private void Place(Box? lit)
    {
        if (lit is not { } place)
        {
            m_Speech.Position = m_Params.ShowMrHalvestra ? new Vector2(120, 60) : Vector2.Zero;
            return;
        }
        m_Cards.Clear();
        m_Cards.AddRange(m_Light.Free);
        if (m_Light.Second is { } second) m_Cards.Add(second);
        if (LessonPlace.BoxOf(m_TableCards, this) is { } dealt) m_Cards.Add(dealt);
        var speech = new SpeechPlace(Box, m_Speech.Size, place, m_Cards, LessonPlace.BoxOf(m_Sign, this));
        (m_Speech.Position, m_Direction) = speech.Find(LessonPlace.BoxOf(m_Free, this) ?? place, m_Params.Target?.Side);
        m_Arrow.Position = place.Centre + m_Direction * (place.Size / 2 + new Vector2(SpeechPlace.GAP / 2));
        // The arrow's picture points down.
        m_Arrow.Rotation = m_Direction.Y > 0 ? 0 : m_Direction.Y < 0 ? 180 : m_Direction.X > 0 ? -90 : 90;
    }
}
