using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Configuration;

namespace Quillfern.Game.Ui;

/// <summary>Shows a short explanation of a feature, with a button that opens its help page.</summary>
public static class HelpMessage
{
    /// <param name="page">The page's name in <see cref="HelpshiftConfigManager"/>. There is no button for a page that doesn't
    /// exist.</param>
    public static void Show(Text title, Text message, string page) => PopupManager.Instance.Show(HelpshiftConfigManager.HasPage(page)
        ? new MessagePopupParams
        {
            Title = title,
            Message = message,
            ButtonText = Text.Key("READ_MORE"),
            ButtonAction = () => HelpshiftConfigManager.ShowPage(page),
            ShowCloseButton = true,
        }
        : new MessagePopupParams { Title = title, Message = message });
}
