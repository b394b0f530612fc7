using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Configuration;

namespace Quillfern.Game.Ui;

/// <summary>What a place tells of itself when the player asks, with the way to a page that tells more.</summary>
public static class HelpMessage
{
    /// <param name="page">By the name that <see cref="HelpshiftConfigManager"/> knows. One that isn't there has no button.</param>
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
