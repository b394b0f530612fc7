using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hints;

/// <summary>Mr Halvestra with a speech balloon in which his words appear letter by letter.</summary>
internal sealed class SpeakingHost : Node, IUpdate
{
    private const float LETTERS_A_SECOND = 50;
    private const float ENTRANCE = 0.4f, BALLOON_DELAY = 0.3f, BALLOON_SECONDS = 0.25f;
    private const float FROM_LEFT = 700;

    private readonly TipObject m_Tip;
    private readonly Mascot m_Host;
    private readonly Node m_Balloon;
    private readonly Label m_Words;
    private readonly Node m_Answers = new() { Alpha = 0, Interactable = false };
    private readonly int m_Letters;
    private float m_Said;

    /// <param name="goOn">Called with the place when the player presses anywhere except on an answer.</param>
    /// <param name="answer">Called with the chosen answer, or with null when the player takes a gift.</param>
    public SpeakingHost(TipObject tip, Action<Vector2> goOn, Action<TipAnswer?> answer)
    {
        m_Tip = tip;
        Stretch = 0;
        var place = tip.Gift is not null ? Place.BesideGift : tip.IsLong ? Place.Tall : Place.Of(tip.Place);
        m_Words = new Label(tip.Message, TextLook.Read, place.Type) { Pivot = Anchors.Left, Wraps = true, LineHeight = 1.4f, LettersShown = 0 };
        m_Letters = m_Words.Shown.Length;
        // A press on Mr Halvestra continues the text, too.
        m_Host = new Mascot("host", new Vector2(380, 575)) { MeetsPointer = false };
        if (tip.Outfit is { } outfit) m_Host.Dress(outfit);
        m_Balloon = Balloon(place);
        AddComponent(new PointerEvents { Clicked = at => goOn(at.Place), Means = () => IsSpeaking });
        Add(new Stand
        {
            Size = Screen.Design,
            // In tall windows, there is more room above him for what he shows.
            Anchor = tip.ShowsSomething ? Anchors.Bottom : Anchors.Centre,
            Content = { tip.Gift is { } gift ? GiftBeside(gift) : new Node(), m_Host, m_Balloon, m_Answers },
        });
        (m_Host.Position, m_Host.Scale, m_Balloon.Position) = (place.Host, new Vector2(place.HostScale), place.Balloon);
        AddAnswers(answer, place);
    }

    public bool IsSpeaking => m_Said < m_Letters;

    public void Begin()
    {
        var place = m_Host.X;
        m_Host.X -= FROM_LEFT;
        m_Host.TweenX(place, ENTRANCE, Ease.OutQuad);
        m_Host.Play(m_Tip.Animation);
        m_Balloon.Scale = Vector2.Zero;
        m_Balloon.TweenScale(1, BALLOON_SECONDS, Ease.OutBack).Delay(BALLOON_DELAY);
        m_Said = -LETTERS_A_SECOND * (BALLOON_DELAY + BALLOON_SECONDS);
    }

    public void SayAll()
    {
        m_Said = m_Letters;
        m_Words.LettersShown = null;
        m_Answers.Interactable = true;
        m_Answers.TweenAlpha(1, 0.2f, Ease.Linear);
    }

    public void Update()
    {
        if (!IsSpeaking) return;
        Stage.Current.KeepFullFrameRate();
        m_Said += Stage.Current.Time.Delta * LETTERS_A_SECOND;
        if (IsSpeaking) m_Words.LettersShown = Math.Max(0, (int)m_Said);
        else SayAll();
    }

    private Node Balloon(Place place)
    {
        var (width, height) = (place.Size.X, place.Size.Y);
        var hasTitle = !m_Tip.Title.IsEmpty;
        var lift = m_Tip.FirstButton is null ? place.Lift : 0;
        m_Words.Position = new Vector2(-width / 2 + 48, hasTitle ? -36 : lift);
        m_Words.Size = new Vector2(width - 96, height - (hasTitle ? 110 : 40 + 2 * lift));
        return new Node
        {
            Content =
            {
                new Frame("ui/balloon") { Size = new Vector2(width, height) },
                new Image("ui/balloon_tail", 60) { Position = new Vector2(-width / 2 - 12, place.Tail), Rotation = -90 },
                new Label(m_Tip.Title, TextLook.DarkBold, 42)
                { Pivot = Anchors.Left, Position = new Vector2(-width / 2 + 48, height / 2 - 58), MaxWidth = width - 96, Active = hasTitle },
                m_Words,
            },
        };
    }

    private static Node GiftBeside(Reward gift) => new()
    {
        Content =
        {
            new Image("fx/rays", 1300) { Position = new Vector2(300, -130), Light = true, Alpha = 0.4f },
            new Image("fx/glow", 900) { Position = new Vector2(300, -130), Light = true, Tint = "#FFC86A90" },
            new Image("lessons/basket", 430) { Position = new Vector2(300, -66) },
            new Label(Text.Key("X_CHIPS", ("AMOUNT", gift.Sum)), TextLook.Hero, 84) { Position = new Vector2(300, -270), MaxWidth = 900 },
        },
    };

    private void AddAnswers(Action<TipAnswer?> answer, Place place)
    {
        if (m_Tip.Gift is not null) m_Answers.Add(Make("ThankYouButton", "ui/btn_orange", Text.Key("THANK_YOU"), 300, -410, null, 440));
        else if (m_Tip is { FirstButton: { } first, SecondButton: { } second })
        {
            m_Answers.Add(Make("FirstButton", "ui/btn_green", first.Text, -50, -238, first));
            m_Answers.Add(Make("SecondButton", "ui/btn_naked", second.Text, 390, -238, second));
        }
        else if (m_Tip.FirstButton is { } only) m_Answers.Add(Make("FirstButton", "ui/btn_green", only.Text, 170, -238, only));
        else
            m_Answers.Add(new Label(Text.Key("TAP_TO_GO_ON"), TextLook.Faint, 22)
            {
                Pivot = Anchors.Right,
                Position = place.Balloon + new Vector2(place.Size.X / 2 - 32, 28 - place.Size.Y / 2),
            });

        Button Make(string name, string picture, Text text, float x, float y, TipAnswer? given, float width = 420) =>
            new(picture, text, () => answer(given), 42) { Name = name, Position = new Vector2(x, y), Size = new Vector2(width, 118) };
    }

    /// <summary>The positions and sizes of Mr Halvestra, his balloon and its tail.</summary>
    private sealed record Place(Vector2 Host, float HostScale, Vector2 Balloon, Vector2 Size, float Tail, float Type)
    {
        public static readonly Place BesideGift = new(new(-560, -500), 1.08f, new(300, 304), new(920, 262), -70, 32);
        public static Place Of(HostPlace place) => place switch
        {
            HostPlace.Aside => Front with { Host = new(-500, -500), Balloon = new(310, 0) },
            HostPlace.Below => new(new(-764, -500), 0.66f, new(-60, -424), new(980, 164), 0, 36) { Lift = 12 },
            HostPlace.Under => new(new(-800, -500), 0.6f, new(148, -424), new(1480, 164), 0, 34) { Lift = 12 },
            HostPlace.Across => new(new(-764, -500), 0.66f, new(-60, 80), new(980, 164), -46, 36) { Lift = 12 },
            HostPlace.BesidePanel => new(new(106, -500), 0.8f, new(604, 0), new(660, 272), -70, 34) { Lift = 18 },
            _ => Front,
        };

        public static readonly Place Front = new(new(-640, -500), 0.98f, new(170, 0), new(860, 272), -70, 38) { Lift = 18 };
        public static readonly Place Tall = Front with { Balloon = new(230, 79), Size = new(980, 430), Tail = -149, Type = 36 };

        /// <summary>How far the text is moved up, to make room for the line that says how to continue.</summary>
        public float Lift { get; init; }
    }

    /// <summary>Enlarges its content in tall windows, as popups do.</summary>
    private sealed class Stand : Node
    {
        protected override bool Arranges => true;
        protected override void Arrange() => Scale = new Vector2(Math.Min(WindowShape.Grown, (Parent?.Extent.X ?? Extent.X) / Screen.Design.X));
    }
}
