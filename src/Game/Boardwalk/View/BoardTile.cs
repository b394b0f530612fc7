using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>A button with a picture on a dark panel, in one of the board's lower corners.</summary>
internal class BoardTile : Pressable
{
    private const float MOST_WORDS = 540;

    private readonly Action? m_Open;
    private readonly Frame m_Panel;
    private readonly Image m_Picture;
    private readonly Image m_Lock = new("icons/lock", 56) { Y = 12, Active = false };
    private readonly Label m_Caption;
    private readonly HudBadge m_Waiting = HudBadge.Waiting(new Vector2(50, 54));

    /// <param name="open">Called at each press. Derived classes can override <see cref="OnPress"/> instead.</param>
    public BoardTile(string picture, Text caption, Action? open = null, float width = 84)
    {
        (m_Open, Size) = (open, new Vector2(122, 126));
        m_Picture = new Image(picture, width) { Y = 16 };
        m_Caption = new Label(caption, TextLook.Light, 22) { Y = -44, MaxWidth = 112 };
        m_Panel = new Frame("ui/frame_panel") { Size = Size, Content = { m_Picture, m_Lock, m_Caption, m_Waiting } };
        Add(m_Panel);
    }

    /// <summary>Creates a balloon for hints above the button. Its text has one line, since the street's names leave little room.</summary>
    public static TipBalloon Tip(bool leansLeft = false) => new(leansLeft) { Y = 50, MaxWidth = MOST_WORDS };

    /// <summary>Whether a hint above the button would cover none of the arrows with which streets invite the player to build.</summary>
    public bool HasRoomFor(Text hint, BoardView street, bool leansLeft = false)
    {
        const float TYPE = 26, EDGES = 56, BEHIND_TAIL = 40;
        var width = Math.Min(MOST_WORDS, TYPE * Stage.Current.Host.Measure(hint.Value, TextLook.DarkBold.Face)) + EDGES;
        var (left, right) = leansLeft ? (width - BEHIND_TAIL, BEHIND_TAIL) : (BEHIND_TAIL, width - BEHIND_TAIL);
        return !street.HasArrowBetween(WorldPosition.X - left * WorldScale, WorldPosition.X + right * WorldScale);
    }

    /// <summary>The number on the badge. At 0 the picture turns pale.</summary>
    public long Count
    {
        set
        {
            m_Waiting.Count = (int)Math.Min(value, int.MaxValue);
            (m_Picture.Alpha, m_Picture.Grey) = value > 0 ? (1, 0) : (0.55f, 0.7f);
        }
    }

    /// <summary>Whether the badge points out something new.</summary>
    protected bool Calls { set => m_Waiting.Calls = value; }

    public Text Caption { set => m_Caption.Text = value; }
    public bool IsLocked { get => m_Lock.Active; set => m_Lock.Active = value; }

    public Picture Drawing { set => m_Picture.Picture = value; }

    /// <summary>Adds a node behind the picture, clipped to the panel.</summary>
    protected void Behind(Node behind)
    {
        m_Panel.Add(new Node { Stretch = 8, Clips = true, Content = { behind } });
        foreach (var part in (Node[])[m_Picture, m_Lock, m_Caption, m_Waiting]) part.BringToFront();
    }

    protected override void OnPress() => m_Open?.Invoke();
    protected override void OnMoved() => m_Panel.Scale = new Vector2(1 - 0.04f * Down);
}
