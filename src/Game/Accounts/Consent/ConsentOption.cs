using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Accounts.Consent;

/// <summary>
/// Something that the player can allow. Shows its name and, when it is pressed, an explanation. It also has a switch, unless the game
/// depends on it.
/// </summary>
internal sealed class ConsentOption
{
    private const float WIDTH = 948;

    private static readonly Colour m_Brass = "#B98A54";

    private readonly Toggle? m_Switch;
    private readonly Image m_Arrow = new("icons/arrow_right", 42) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 44, Tint = m_Brass };
    private readonly Node m_Information;

    /// <param name="name">Part of the keys of the option's texts.</param>
    /// <param name="isOn">Whether the player allows it now. Null for an option without a switch.</param>
    /// <param name="pressed">Called when the player opens or closes the explanation.</param>
    public ConsentOption(string name, bool? isOn, Action<ConsentOption> pressed)
    {
        Name = name;
        m_Switch = isOn is { } on ? new Toggle(on) { Name = name + "Switch", Anchor = Anchors.Right, X = -16 } : null;
        m_Information = MakeInformation(ConsentManager.Instance.Explain("GDPR_" + name + "_INFO"));
        Row = new Column
        {
            Name = name,
            Size = new Vector2(WIDTH, 0),
            Content =
            {
                new Sheet(() => pressed(this)) { Stretch = 0, Means = () => IsOpen },
                MakeHead(Text.Key("GDPR_" + name), Text.Key("GDPR_" + name + "_SHORT")),
                m_Information,
            },
        };
    }

    public string Name { get; }
    public Node Row { get; }
    public bool IsOn => m_Switch?.IsOn ?? true;

    public bool IsOpen
    {
        get => m_Information.Active;
        set
        {
            m_Information.Active = value;
            m_Arrow.Rotation = value ? -90 : 0;
        }
    }

    private Node MakeHead(Text name, Text inShort) => new()
    {
        Size = new Vector2(WIDTH, 92),
        Content =
        {
            m_Arrow,
            new Label(name, TextLook.DarkBold, 28) { Anchor = Anchors.Left, Position = new Vector2(84, 14) },
            new Label(inShort, TextLook.Faint, 22) { Anchor = Anchors.Left, Position = new Vector2(84, -20) },
            m_Switch ?? AlwaysOn(),
        },
    };

    private static Node AlwaysOn() => new Row
    {
        Anchor = Anchors.Right,
        X = -28,
        Spacing = 12,
        Content = { new Image("icons/check", 38) { Tint = "#6FD08C" }, new Label(Text.Key("GDPR_ALWAYS_ON"), TextLook.Faint, 24) },
    };

    private static Node MakeInformation(Text text) => new Column
    {
        Active = false,
        Spacing = 20,
        Padding = new Edges(0, 0, 0, 28),
        Content =
        {
            new Shade("#B8935F50") { Size = new Vector2(WIDTH - 56, 2) },
            new Label(text, TextLook.Read, 24)
            {
                Size = new Vector2(WIDTH - 164, 0),
                Wraps = true,
                LineHeight = 1.45f,
                Align = Anchors.Left,
            },
        },
    };
}
