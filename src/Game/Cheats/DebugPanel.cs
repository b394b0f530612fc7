using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>
/// Shows the state of a feature as text. The text contains links that the developer can press. The game continues behind the panel.
/// </summary>
public abstract class DebugPanel : BasePopup
{
    private Label m_DebugText = new("", TextLook.Light, 22);

    public override float Dims => 0;

    /// <summary>Returns the text with its markup.</summary>
    protected abstract string Write();

    /// <param name="link">Name of the link that was pressed.</param>
    protected abstract void FollowLink(string link);

    protected void UpdateDebug() => m_DebugText.Text = Text.Marked(Write());

    protected static string Link(string link, string text) => $"<link=\"{link}\"><color=#8FD3A0><b>{text}</b></color></link>";

    protected override Node Build()
    {
        if (!CheatPopup.IsAllowed) return new Node();
        m_DebugText = new Label("", TextLook.Light, 22)
        {
            Name = "DebugText",
            Anchor = Anchors.TopLeft,
            Size = new Vector2(1080, 0),
            Wraps = true,
            Align = Anchors.TopLeft,
        };
        m_DebugText.LinkPressed += OnClickedOnLinkEvent;
        UpdateDebug();
        return new Frame("ui/frame_panel")
        {
            Size = new Vector2(1160, 760),
            MeetsPointer = true,
            Content =
            {
                new ScrollView { Stretch = new Edges(32, 96, 32, 24), Content = { m_DebugText } },
                new CloseButton(Hide, 76) { Anchor = Anchors.TopRight, Position = new Vector2(-20, -10) },
            },
        };
    }

    private void OnClickedOnLinkEvent(string link)
    {
        Log.Info($"OnClickedOnLinkEvent: {link}");
        FollowLink(link);
        UpdateDebug();
    }
}
