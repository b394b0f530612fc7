using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>A street's card with its name. The card shines if the player has enough cards to build a house on the street.</summary>
internal sealed class StreetCard : Node
{
    private static readonly TextLook m_Name = TextLook.Button with { Name = "StreetName", Face = FontFace.Narrow };

    /// <param name="width">The card's width. All sizes on it depend on this.</param>
    /// <param name="owned">How many cards of the street the player has at this moment.</param>
    /// <param name="paid">The chips paid for a card that no street needs; otherwise 0.</param>
    public StreetCard(DrawnCard card, float width, long owned, long paid)
    {
        Size = new Vector2(width, width * 1.4f);
        if (card.CanBuildWith(owned))
            Add(new Image("fx/card_glow") { Size = new Vector2(width * 1.16f, width * 1.57f), Scaling = Scaling.Stretched });
        Add(new Image(card.Picture, width));
        Add(new Label(card.Name, m_Name, width * 0.108f)
        {
            Y = width * 0.5f,
            Size = new Vector2(width * 0.8f, width * 0.27f),
            Smallest = 10,
            Align = Anchors.Centre,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1.1f,
        });
        if (paid > 0) Add(new Frame("ui/label")
        {
            Size = new Vector2(width * 0.78f, width * 0.22f),
            Y = width * -0.83f,
            Content =
            {
                new Row
                {
                    Spacing = width * 0.03f,
                    Content =
                    {
                        new Image("icons/chips", width * 0.17f),
                        new Label(Text.Marked("+" + Amounts.FormatNumber(paid, 10_000)), TextLook.Gold, width * 0.13f),
                    },
                },
            },
        });
    }
}
