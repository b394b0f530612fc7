using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Localisation;

namespace Quillfern.Game.Lobby.Hub;

/// <summary>A kind of table as a card in a wooden frame: what it is called, what it costs, and a button to sit down.</summary>
/// <param name="Kind">The card's picture: cash, sitngo or spin.</param>
/// <param name="TitleKey">The text on its band.</param>
/// <param name="Feature">The thing on the card.</param>
/// <param name="FeatureWidth">How wide it is.</param>
/// <param name="FeatureY">How high over the middle it stands.</param>
public sealed record HubPanelLook(string Kind, string TitleKey, string Feature, float FeatureWidth = 286, float FeatureY = 94);

/// <summary>Built 400 wide; the hub scales it.</summary>
public sealed class HubPanel : Node
{
    private const float PART_OF_FRAME = 448;

    private readonly Node m_Card = new() { Name = "Card" };
    private readonly Image m_Feature;
    private readonly Button m_Button;

    public HubPanel(HubPanelLook look, Text name, IReadOnlyList<(Text Fact, Text Value)> facts, string button, Text press, Action pressed)
    {
        Name = "HubPanel_" + look.Kind;
        Size = new Vector2(400, 620);
        m_Feature = new Image("lobby/" + look.Feature, look.FeatureWidth) { Y = look.FeatureY };
        m_Button = new Button("ui/" + button, press, pressed, 38) { Name = "PlayButton", Size = new Vector2(290, 96), Y = -258 };
        m_Card.Add(new Image("lobby/card_" + look.Kind, PART_OF_FRAME));
        m_Card.Add(m_Feature);
        m_Card.Add(new Shine { Size = new Vector2(352, 268), Y = 92 });
        m_Card.Add(new Label(LanguageManager.GetTranslationToUpper(look.TitleKey), TextLook.Title, 32) { Y = 253, MaxWidth = 290 });
        m_Card.Add(new Label(name, TextLook.DarkBold, 34) { Y = -86, MaxWidth = 330 });
        for (var i = 0; i < facts.Count; i++)
        {
            var y = -130 - i * 36;
            m_Card.Add(new Label(facts[i].Fact, TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-158, y) });
            m_Card.Add(new Label(facts[i].Value, TextLook.DarkBold, 26) { Pivot = Anchors.Right, Position = new Vector2(158, y), MaxWidth = 210 });
        }
        m_Card.Add(m_Button);
        Add(m_Card);
        AddComponent(new PointerEvents
        {
            Entered = _ => Lift(true),
            Exited = _ => Lift(false),
            Clicked = _ => m_Button.Press(),
        });
    }

    /// <summary>Stands there, but nobody can sit down: grey, with a tag instead of an answer.</summary>
    public bool IsClosed
    {
        get => !m_Button.Interactable;
        set
        {
            m_Button.Interactable = !value;
            m_Button.Name = value ? "ClosedButton" : "PlayButton";
            m_Feature.Grey = value ? 0.35f : 0;
            m_Feature.Alpha = value ? 0.8f : 1;
        }
    }

    /// <summary>Comes up from below, one panel after the other.</summary>
    public void Appear(float delay)
    {
        m_Card.Y = -90;
        m_Card.Alpha = 0;
        m_Card.TweenY(0, 0.5f, Ease.OutBack).Delay(delay);
        m_Card.TweenAlpha(1, 0.25f, Ease.Linear).Delay(delay);
    }

    private void Lift(bool up)
    {
        if (IsClosed) return;
        Tween.Kill((m_Card, nameof(Lift)));
        m_Card.TweenScale(up ? 1.025f : 1, 0.18f, Ease.OutQuad).Id((m_Card, nameof(Lift)));
    }
}

/// <summary>A band of light that runs over a picture now and then.</summary>
public sealed class Shine : Node, IUpdate
{
    private const float SECONDS_BETWEEN = 7;
    private const float SECONDS_ACROSS = 0.8f;
    private const float WIDTH = 90;

    private static readonly Colour m_Light = new(255, 240, 200, 70);

    private readonly Vertex[] m_Corners = new Vertex[6];
    private float m_Since = -Random.Shared.NextSingle() * SECONDS_BETWEEN;

    public Shine() => Clips = true;

    public void Update()
    {
        m_Since += Stage.Current.Time.RealDelta;
        if (m_Since > SECONDS_BETWEEN) m_Since = 0;
    }

    protected override void Draw(Painter painter)
    {
        if (m_Since is < 0 or > SECONDS_ACROSS) return;
        var box = Box;
        var x = float.Lerp(box.Left - 2 * WIDTH, box.Right + WIDTH, m_Since / SECONDS_ACROSS);
        var lean = box.Height * 0.35f;
        for (var i = 0; i < 3; i++)
        {
            var colour = i == 1 ? m_Light : m_Light.Fade(0);
            var at = Math.Clamp(x + i * WIDTH / 2, box.Left, box.Right);
            m_Corners[i * 2] = new Vertex(new Vector2(Math.Clamp(at + lean, box.Left, box.Right), box.Top), default, colour);
            m_Corners[i * 2 + 1] = new Vertex(new Vector2(at, box.Bottom), default, colour);
        }
        painter.Light = true;
        painter.DrawMesh(null, m_Corners, [0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5]);
        painter.Light = false;
    }
}
