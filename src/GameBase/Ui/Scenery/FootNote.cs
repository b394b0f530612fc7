using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.GameBase.Ui;

/// <summary>The strip at the bottom of the first screens, with the minimum age and the version of the game.</summary>
public sealed class FootNote : Node
{
    private const float HEIGHT = 70;

    private static readonly Colour m_Ink = "#0B1526";
    private readonly Label m_Words = new(Text.Key("START_SCREEN_AGE"), TextLook.Light, 22);
    private readonly Frame m_Sign = new("ui/label")
    {
        Name = "MinimumAge",
        Anchor = Anchors.Left,
        Position = new Vector2(32, 9),
        Size = new Vector2(88, 52),
        Content = { new Label("21+", TextLook.Gold, 28) },
    };

    private readonly Label m_Version = new(new BaseConfig().BuildVersion, TextLook.Soft, 20) { Anchor = Anchors.Right, X = -34 };

    public FootNote()
    {
        (Anchor, Size, Sides) = (Anchors.Bottom, new Vector2(0, HEIGHT), (0, 0));
        Add(new Shade(m_Ink with { A = 0 }, m_Ink.Fade(0.75f)) { Stretch = 0 });
        Add(m_Words);
        Add(m_Sign);
        Add(m_Version);
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        foreach (var text in Children.Skip(1)) text.Scale = new Vector2(WindowShape.Grown);
    }

    /// <summary>Hides the minimum age while the player is asked for their age, since it would suggest an answer.</summary>
    protected override void OnCreate() => Hear(GameEvents.OnAgeAsked, isAsked => m_Words.Active = m_Sign.Active = !isAsked);

    /// <summary>
    /// A short code for the current step of loading, shown after the version. It helps to find out where loading got stuck.
    /// </summary>
    public string Step { set => m_Version.Text = $"{new BaseConfig().BuildVersion} {value}"; }
}
