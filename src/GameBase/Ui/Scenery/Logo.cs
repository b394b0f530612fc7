using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>The position and width of the logo.</summary>
public readonly record struct LogoPlace(float Y, float Width)
{
    public static readonly LogoPlace Start = new(314, 1130);
    public static readonly LogoPlace Loading = new(224, 1290);
}

/// <summary>The game's name, with a glow behind it and a quill that moves a little.</summary>
public sealed class Logo : Node, IUpdate
{
    /// <summary>
    /// The position of the hole in the first letter, counted from the logo's middle, and the radius of the hole. The radius is a little
    /// larger than the hole, so that its edge is hidden behind the letter.
    /// </summary>
    public static readonly Vector2 Hole = new(-382, -12);
    public const float HOLE_RADIUS = 62;

    private static readonly Vector2 m_Nib = new(152 / 160f, 24 / 292f);

    private readonly Image m_Glow = new("fx/glow")
    { Light = true, Tint = "#FFD98A66", Scaling = Scaling.Stretched, Size = new Vector2(1500, 760), Y = 20 };

    private readonly Image m_Quill = new("logo/quill") { Pivot = m_Nib, Position = new Vector2(-278, -126) };

    public Logo()
    {
        Letters = new Image("logo/letters");
        Size = Letters.Picture!.Size;
        Content.Add(m_Glow);
        Content.Add(Letters);
        Content.Add(m_Quill);
        AddComponent(new GivesWay());
    }

    public Image Letters { get; }

    public void Place(LogoPlace place) => (Y, Scale) = (place.Y, new Vector2(place.Width / Size.X));

    public void MoveTo(LogoPlace place, float seconds)
    {
        this.TweenY(place.Y, seconds, Ease.InOutQuad);
        this.TweenScale(place.Width / Size.X, seconds, Ease.InOutQuad);
    }

    public void Update()
    {
        var time = (float)(Stage.Current.Time.Real % 3600);
        // Now and then the quill seems to write a word: it moves quickly, at first in larger and larger strokes and then in smaller ones.
        var writes = Math.Max(0, MathF.Sin(time * 0.9f) - 0.75f) * 4;
        m_Quill.Rotation = 0.8f * MathF.Sin(time * 1.3f) + writes * 1.6f * MathF.Sin(time * 17);
    }

    /// <summary>Removes the quill and the glow, so that only the letters stay.</summary>
    public void Undress(float seconds)
    {
        m_Glow.TweenAlpha(0, seconds);
        m_Quill.TweenPosition(m_Quill.Position + new Vector2(420, 520), seconds, Ease.InBack);
        m_Quill.TweenAlpha(0, seconds, Ease.InQuint);
    }

    public void Dress()
    {
        Letters.Visible = true;
        foreach (var part in (ReadOnlySpan<Node>)[m_Glow, m_Quill])
        {
            Tween.Kill(part);
            part.Alpha = 1;
        }
        m_Quill.Position = new Vector2(-278, -126);
    }
}
