using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>A small coloured sign, as wide as its word. It shrinks if there is less room.</summary>
public sealed class Tag : Frame
{
    private static readonly TextLook m_Look = new("Tag", "#1B2439", "#1B2439");

    private readonly Label m_Word = new("", m_Look, 20);

    public Tag() : base("ui/tag") => Add(m_Word);

    /// <summary>The greatest width of the tag, in the units of its parent.</summary>
    public float Widest { get; set; } = float.MaxValue;

    public float ShownWidth => Width * Scale.X;

    public Text Word
    {
        get => m_Word.Text;
        set
        {
            m_Word.Text = value;
            Arrange();
        }
    }

    /// <summary>Shows the text of a key, in capitals.</summary>
    public void Show(string key, Colour colour) => (Word, Tint) = (Text.Key(key).InCapitals, colour);

    protected override bool Arranges => true;

    /// <summary>Fits the tag to its word, which is longer or shorter after a change of language.</summary>
    protected override void Arrange()
    {
        Size = new Vector2(m_Word.PreferredSize.X + 30, 34);
        Scale = new Vector2(Math.Min(1, Widest / Width));
    }
}
