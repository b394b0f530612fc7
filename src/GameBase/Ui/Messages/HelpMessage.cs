using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.GameBase.Ui;

/// <summary>Shows a short explanation of a feature, with a button that opens its help page.</summary>
public static class HelpMessage
{
    /// <param name="page">The page's name in <see cref="HelpshiftConfigManager"/>. There is no button for a page that doesn't
    /// exist.</param>
    /// <param name="isAsked">Whether the player has asked for the explanation. If not, the button only closes it.</param>
    public static void Show(Text title, Text message, string page, bool isAsked = true)
    {
        var help = new MessagePopupParams { Title = title, Message = message };
        PopupManager.Instance.Show(!isAsked || !HelpshiftConfigManager.HasPage(page) ? help : help with
        {
            ButtonText = Text.Key("READ_MORE"),
            ButtonAction = () => HelpshiftConfigManager.ShowPage(page),
            ShowCloseButton = true,
        });
    }

    /// <summary>Shows the explanation in a balloon, so that what it explains stays visible.</summary>
    public static void ShowIn(InfoBalloon balloon, Text title, Text message, string page)
    {
        var help = new Column
        {
            Spacing = 18,
            Content = { new Label(message, TextLook.Read, 26) { Size = new Vector2(560, 0), Wraps = true, LineHeight = 1.35f } },
        };
        if (HelpshiftConfigManager.HasPage(page))
            help.Add(new Button("ui/btn_blue_small", Text.Key("READ_MORE"), () => HelpshiftConfigManager.ShowPage(page), 28)
            { Name = "ReadMoreButton", Size = new Vector2(240, 72) });
        balloon.Show(title, help);
    }
}
