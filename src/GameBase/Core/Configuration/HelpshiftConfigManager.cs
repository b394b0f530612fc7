using System.Globalization;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.Protocol.Configuration;

namespace Quillfern.GameBase.Core.Configuration;

/// <summary>
/// Opens help pages by names that the server's settings connect with addresses. On mobile platforms a help desk shows the pages, elsewhere
/// the browser.
/// </summary>
public static class HelpshiftConfigManager
{
    /// <summary>Settings of single pages, for servers that leave these pages out of the list.</summary>
    private static readonly Dictionary<string, string> m_SinglePages = new(StringComparer.OrdinalIgnoreCase)
    {
        [HelpPages.CLUBS] = HelpPages.CLUBS_ADDRESS,
        [HelpPages.MANIAS] = HelpPages.MANIAS_ADDRESS,
        [HelpPages.SCRATCH_CARDS] = HelpPages.SCRATCH_CARDS_ADDRESS,
    };

    public static bool HasPage(string id) => GetHelpshiftPage(id) is not null;

    /// <summary>Opens a help page. Does nothing if the page doesn't exist.</summary>
    public static void ShowPage(string id)
    {
        if (GetHelpshiftPage(id) is not { } page) return;
        // The help desk has a list of its articles instead of this page.
        if (id == HelpPages.ALL) APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_FAQ);
        else APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, page.PublishId.ToString(CultureInfo.InvariantCulture));
        var game = ApplicationManager.Instance;
        if (game.Config.BuildPlatform is not (BuildPlatform.GooglePlay or BuildPlatform.IOS)) game.OpenUrl(page.Url);
    }

    /// <summary>Returns the first page with this name, whose capitals don't matter, or with this number.</summary>
    private static HelpshiftPage? GetHelpshiftPage(string id) => DataPairManager.Instance.GetRecords<HelpshiftPage>(HelpshiftPage.KEY)
        .FirstOrDefault(page => id.Equals(page.Id, StringComparison.OrdinalIgnoreCase) || id == page.PublishId.ToString(CultureInfo.InvariantCulture))
        ?? GetSinglePage(id);

    private static HelpshiftPage? GetSinglePage(string id) =>
        m_SinglePages.TryGetValue(id, out var key) && DataPairManager.Instance.GetString(key, removeBackslash: true) is { Length: > 0 } address
            ? new() { Id = id, Url = address }
            : null;
}
