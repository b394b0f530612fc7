using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons.Table;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>Lights one thing at a table and tells what there is to see or to do. Time stands still meanwhile.</summary>
public sealed class TutorialBalloon : Node, IUpdate
{
    private const float GAP = 92, EDGE = 24;
    private const float NOD = 10, HOP = 34, HOP_SECONDS = 0.4f;

    private readonly PokerGame m_Game;
    private readonly Light m_Light;
    private readonly Image m_Arrow = new("lessons/pointer", 74);
    private readonly Node m_Mascot = new();
    private readonly RoundButton m_Leave = new("ui/btn_round_red", "icons/leave", PopupManager.Instance.AskToLeave) { Name = "LeaveLessonButton", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre };
    private Speech m_Speech = new(new("C1_ROUND_"));
    private TutorialBalloonParams m_Params = new("");
    private Vector2 m_Way;
    private float m_Hop;
    private Haste m_Shown;

    public TutorialBalloon(PokerGame game)
    {
        m_Game = game;
        (Stretch, Layer, Active) = (0, UiLayers.Lessons, false);
        m_Light = new Light { Pressed = Press };
        game.Events.OnDecisionRefused += () => m_Hop = 1;
        foreach (var part in (Node[])[m_Light, m_Mascot, m_Arrow, m_Speech, m_Leave]) Add(part);
    }

    /// <summary>The player has read it.</summary>
    public AsyncEvent OnClose { get; } = new();

    public void Show(TutorialBalloonParams shown)
    {
        m_Params = shown;
        m_Shown = Haste.Begin();
        m_Light.LetsThrough = !shown.Closable;
        m_Light.Turn(shown.Target?.BoxIn(m_Game, this));
        Active = true;
        m_Speech.Destroy();
        m_Speech = new Speech(shown) { Alpha = 0, Scale = new Vector2(0.85f) };
        Add(m_Speech);
        m_Speech.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.1f);
        m_Speech.TweenScale(1, 0.33f, Ease.OutBack);
        m_Mascot.Clear();
        if (!shown.ShowMrHalvestra) return;
        var host = new Mascot("host", new Vector2(380, 575)) { Position = new Vector2(-920, -430), Scale = new Vector2(0.9f) };
        m_Mascot.Add(host);
        host.Play("explain");
        host.TweenX(-540, 0.4f, Ease.OutQuad);
    }

    /// <param name="manualClose">Not by the player.</param>
    public void Close(bool manualClose)
    {
        if (!manualClose) OnClose.Invoke();
        Active = false;
    }

    public void Update()
    {
        var lit = m_Params.Target?.BoxIn(m_Game, this);
        if (lit is { } place)
        {
            if (m_Light.IsDark) m_Light.Turn(place);
            else m_Light.Follow(place);
        }
        m_Arrow.Active = lit is not null;
        Place(lit);
        Stage.Current.Stir();
        m_Hop = Math.Max(0, m_Hop - Stage.Current.Time.Delta / HOP_SECONDS);
        var nod = MathF.Abs(MathF.Sin((float)Stage.Current.Time.Scaled * MathF.PI)) * NOD + MathF.Sin(m_Hop * MathF.PI) * HOP;
        m_Arrow.Position += m_Way * nod;
        (m_Leave.Position, m_Leave.Scale) = (new Vector2(62, -60) * WindowShape.Grown, new Vector2(WindowShape.Grown));
    }

    private void Press()
    {
        // The second press of a double click was meant for what he said before.
        if (!m_Shown.IsOver) return;
        if (m_Params.Closable) Close(manualClose: false);
        else m_Hop = 1;
    }

    /// <summary>Beside what is lit, on the side with room, or in the middle.</summary>
    private void Place(Box? lit)
    {
        if (lit is not { } place)
        {
            m_Speech.Position = m_Params.ShowMrHalvestra ? new Vector2(120, 60) : Vector2.Zero;
            return;
        }
        m_Way = m_Params.Target?.Side ?? (Math.Abs(place.Centre.X) > 240 ? new Vector2(-Math.Sign(place.Centre.X), 0) : new Vector2(0, -Math.Sign(place.Centre.Y)));
        var (half, room) = (m_Speech.Size / 2, Box.Size / 2 - new Vector2(EDGE));
        var free = m_Params.Target?.FreeBoxIn(m_Game, this) ?? place;
        m_Speech.Position = Vector2.Clamp(free.Centre + m_Way * (free.Size / 2 + half + new Vector2(free == place ? GAP : EDGE)), half - room, room - half);
        m_Arrow.Position = place.Centre + m_Way * (place.Size / 2 + new Vector2(GAP / 2));
        // It is drawn pointing down.
        m_Arrow.Rotation = m_Way.Y > 0 ? 0 : m_Way.Y < 0 ? 180 : m_Way.X > 0 ? -90 : 90;
    }

    /// <summary>His head, a title and a few words.</summary>
    private sealed class Speech : Node
    {
        private const float WIDTH = 620;

        public Speech(TutorialBalloonParams said)
        {
            var words = new Label(said.Message, TextLook.Read, 27) { Pivot = Anchors.TopLeft, Wraps = true, LineHeight = 1.38f, MaxWidth = WIDTH - 80 };
            var height = 92 + words.PreferredSize.Y + (said.Closable ? 66 : 34);
            Size = new Vector2(WIDTH, height);
            Add(new Frame("ui/balloon") { Size = Size });
            // He isn't seen twice.
            if (said.ShowMrHalvestra) Add(new Image("ui/balloon_tail", 60) { Position = new Vector2(-12 - WIDTH / 2, -20), Rotation = -90 });
            else Add(new Image("characters/host_head", 150) { Position = new Vector2(6 - WIDTH / 2, height / 2 - 16) });
            Add(new Label(said.Title, TextLook.DarkBold, 36) { Name = "Title", Pivot = Anchors.Left, Position = new Vector2(92 - WIDTH / 2, height / 2 - 48), MaxWidth = WIDTH - 130 });
            words.Position = new Vector2(40 - WIDTH / 2, height / 2 - 92);
            Add(words);
            if (said.Closable)
                Add(new Label(Text.Key("TAP_TO_GO_ON"), TextLook.Faint, 22) { Pivot = Anchors.Right, Position = new Vector2(WIDTH / 2 - 32, 32 - height / 2) });
        }
    }
}
