using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>A street's card with its name, and under it how many the next house needs.</summary>
internal sealed class StreetCard : Node
{
    private static readonly TextLook m_Name = TextLook.Button with { Name = "StreetName", Face = FontFace.Narrow };

    /// <param name="width">In which everything on it is measured.</param>
    /// <param name="owned">How many the player has by now.</param>
    public StreetCard(DrawnCard card, float width, long owned)
    {
        Size = new Vector2(width, width * 1.4f);
        if (card.Needed > 0 && owned >= card.Needed) Add(new Image("fx/card_glow") { Size = new Vector2(width * 1.16f, width * 1.57f), Scaling = Scaling.Stretched });
        Add(new Image(card.Picture, width));
        Add(new Label(card.Name, m_Name, width * 0.108f)
        { Y = width * 0.5f, Size = new Vector2(width * 0.8f, width * 0.27f), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f });
        if (card.Needed == 0) return;
        var bar = new ProgressBar(width * 0.8f, Math.Max(28, width * 0.11f)) { Y = -width * 0.8f, FillPicture = "ui/progress_fill_ink" };
        bar.SetProgress(owned, card.Needed);
        Add(bar);
        if (owned >= card.Needed) Add(new Image("board/upgrade", width * 0.24f) { Position = new Vector2(-width * 0.4f, -width * 0.8f) });
    }
}
