using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

/// <summary>Explains clubs and their fair in a few words.</summary>
public sealed class CommunityTutorialPopup : BasePopup
{
    private const float ROW = 132;

    protected override Node Build() => new PopupPanel(Text.Key("HOW_CLUBS_WORK"), Hide)
    {
        Size = new Vector2(980, 4 * (ROW + 12) + 176),
        Content =
        {
            new Column
            {
                Spacing = 12,
                Size = new Vector2(860, 0),
                FillsAcross = true,
                Y = -16,
                Content =
                {
                    Tip("people/cart", "CLUBS_INFO_TITLE_1", "CLUBS_INFO_DESC_1"),
                    Tip("items/chest_club_gold", "CLUBS_INFO_TITLE_2", "CLUBS_INFO_DESC_2"),
                    Tip("prizes/rosette_gold", "CLUBS_INFO_TITLE_3", "CLUBS_INFO_DESC_3"),
                    Tip("icons/megaphone", "CLUBS_INFO_TITLE_4", "CLUBS_INFO_DESC_4"),
                },
            },
        },
    };

    private static Frame Tip(string picture, string title, string text) => new("ui/frame_sheet")
    {
        Size = new Vector2(0, ROW),
        Content =
        {
            new Image(picture, 100) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 78 },
            new Label(Text.Key(title), TextLook.DarkBold, 30) { Anchor = Anchors.Left, Position = new Vector2(150, 30), MaxWidth = 680 },
            new Label(Text.Key(text), TextLook.Faint, 24) { Anchor = Anchors.Left, Position = new Vector2(150, -22), MaxWidth = 680, Wraps = true, LineHeight = 1.2f },
        },
    };
}
