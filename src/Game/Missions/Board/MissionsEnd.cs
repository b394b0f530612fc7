/*
 * Lays a sheet with a title, a message and a pin over a cork frame; both labels stay empty until
 * Show sets their texts, and hiding or fading the whole is left to the owner, as MissionListView
 * does through Active and Alpha.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Missions;

/// <summary>A message that replaces the missions when the player has reached everything or the time is over.</summary>
internal sealed class MissionsEnd : Node
{
    private readonly Label m_Title, m_Message;

    public MissionsEnd(float width = 860)
    {
        // Both labels are 100 narrower than the sheet, so the default width of 860 leaves 760 for
        // text.
        m_Title = new Label("", TextLook.DarkBold, 44) { Y = 40, MaxWidth = width - 100 };
        m_Message = new Label("", TextLook.Faint, 30) { Y = -36, Wraps = true, Size = new Vector2(width - 100, 84) };
        Add(new Frame("ui/frame_cork") { Stretch = 0 });
        Add(new Frame("ui/frame_sheet")
        {
            Size = new Vector2(width, 236),
            Content =
            {
                m_Title,
                m_Message,
                new Image("ui/pin", 34) { Anchor = Anchors.Top, Y = -8 },
            },
        });
    }

    public void Show(Text title, Text message) => (m_Title.Text, m_Message.Text) = (title, message);
}
