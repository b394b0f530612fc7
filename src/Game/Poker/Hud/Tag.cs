using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Localisation;

namespace Quillfern.Game.Poker.Hud;

/// <summary>A small coloured sign with a word, as wide as that.</summary>
internal sealed class Tag : Frame
{
    private static readonly TextLook m_Look = new("Tag", "#1B2439", "#1B2439");

    private readonly Label m_Text = new("", m_Look, 20);

    public Tag(string key, Colour colour) : base("ui/tag")
    {
        Add(m_Text);
        Show(key, colour);
    }

    public void Show(string key, Colour colour)
    {
        (m_Text.Text, Tint) = (LanguageManager.GetTranslationToUpper(key), colour);
        Size = new Vector2(m_Text.PreferredSize.X + 30, 34);
    }
}
