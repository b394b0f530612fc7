using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// Tells players who have missed their turn what happens until they are back. The notice is above the button for coming back or, in tall
/// windows, beside it.
/// </summary>
internal sealed class AwayNotice : Node
{
    private const float MARGIN = 24;

    /// <summary>The share of a tall window's width that the button leaves free.</summary>
    private const float BESIDE_BUTTON = 2 / 3f;

    private static readonly Vector2 m_Wide = new(420, 154);

    private readonly Label m_Text =
        new(Text.Key("AWAY_UNTIL_BACK"), TextLook.Plain with { Face = FontFace.Narrow }, 26) { Wraps = true, LineHeight = 1.2f };
    private readonly Frame m_Sign;

    /// <param name="isSeatKept">Whether the player keeps their seat however long they are away, as in a cup.</param>
    public AwayNotice(bool isSeatKept)
    {
        if (!isSeatKept) m_Text.Text = Text.By(static () => $"{Text.Key("AWAY_UNTIL_BACK")} {Text.Key("AWAY_LOSES_SEAT")}");
        (Stretch, Active) = (0, false);
        Add(m_Sign = new Frame("ui/frame_panel") { Name = "AwayNotice", Content = { m_Text } });
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.IsTall;
        m_Sign.Anchor = isTall ? Anchors.BottomLeft : Anchors.BottomRight;
        m_Sign.Position = isTall ? new Vector2(MARGIN, 18) : new Vector2(-MARGIN, 142);
        m_Sign.Size = isTall ? new Vector2(Extent.X * BESIDE_BUTTON - MARGIN - 14, 112) : m_Wide;
        m_Text.Type = isTall ? 36 : 26;
        m_Text.Size = m_Sign.Size - new Vector2(40, 20);
    }
}
