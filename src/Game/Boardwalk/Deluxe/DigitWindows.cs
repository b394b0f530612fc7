using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>An amount as on an old slot machine, with a window for each digit.</summary>
public sealed class DigitWindows : Node
{
    private const float TYPE = 84, MOST = 1060;

    private readonly string m_Picture;
    private readonly Row m_Row = new() { Spacing = 6 };
    private readonly List<Label> m_Signs = [];

    /// <param name="picture">The picture of a window.</param>
    public DigitWindows(string picture, long amount)
    {
        m_Picture = picture;
        Add(m_Row);
        Show(amount);
    }

    public string Shown => string.Concat(m_Signs.Select(static sign => sign.Shown));

    public void CountTo(long from, long to, float seconds)
    {
        Tween.Kill(this);
        Tween.Count(from, to, seconds, Show, Ease.Linear).Of(this);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Row.Scale = new Vector2(Math.Min(1, MOST / Math.Max(1, m_Row.PreferredSize.X)));

    private void Show(long amount)
    {
        var text = Amounts.Written(amount);
        if (text.Length != m_Signs.Count) Lay(text);
        for (var i = 0; i < text.Length; i++) m_Signs[i].Text = text[i].ToString();
    }

    private void Lay(string text)
    {
        m_Row.Clear();
        m_Signs.Clear();
        foreach (var sign in text)
        {
            var label = new Label("", TextLook.Hero, TYPE);
            m_Signs.Add(label);
            m_Row.Add(char.IsDigit(sign) ? new Frame(m_Picture) { Size = new Vector2(100, 128), Content = { label } } : label);
        }
    }
}
