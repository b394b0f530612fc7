using System.Globalization;
using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Bridges;
using Quillfern.Game.Core.Lifecycle;

namespace Quillfern.Game.Core.Configuration;

/// <summary>
/// Pages of help, which the game knows by names of its own. Where there is a help desk it shows them; elsewhere the browser does.
/// </summary>
public static class HelpshiftConfigManager
{
    private const string DATA_PAIR_KEY = "HELPSHIFT_CONFIG";

    private static readonly JsonSerializerOptions m_Reading = new() { PropertyNameCaseInsensitive = true };

    /// <param name="PublishId">The number of its article at the help desk.</param>
    private sealed record HelpshiftPage(string Id, int PublishId, string Url);

    public static bool HasPage(string id) => GetHelpshiftPage(id) is not null;

    /// <summary>Does nothing for a page that isn't there.</summary>
    public static void ShowPage(string id)
    {
        if (GetHelpshiftPage(id) is not { } page) return;
        APIManager.Instance.ReportAPIAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, page.PublishId.ToString(CultureInfo.InvariantCulture));
        if (GameManager.Instance.Config.BuildPlatform is not (BuildPlatform.GooglePlay or BuildPlatform.IOS)) ApplicationManager.Instance.OpenUrl(page.Url);
    }

    /// <summary>The first of that name, whatever its capitals.</summary>
    private static HelpshiftPage? GetHelpshiftPage(string id)
    {
        var text = DataPairManager.Instance.GetString(DATA_PAIR_KEY, removeBackslash: true);
        if (text.Length == 0) return null;
        try
        {
            return JsonSerializer.Deserialize<HelpshiftPage[]>(text, m_Reading)?.FirstOrDefault(page => id.Equals(page.Id, StringComparison.OrdinalIgnoreCase));
        }
        catch (JsonException fault)
        {
            Log.Warning($"The list of help pages can't be read: {fault.Message}");
            return null;
        }
    }
}
