using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Configuration;

namespace Quillfern.Game.Ui;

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
}
