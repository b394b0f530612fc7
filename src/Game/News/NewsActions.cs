using Quillfern.Game.Hud.Places;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Ui;
using Quillfern.Game.Wheels;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.News;

namespace Quillfern.Game.News;

/// <summary>What the buttons of news do.</summary>
internal static class NewsActions
{
    /// <summary>Null where the news has no button, or one for something that isn't there.</summary>
    public static Action? Of(Announcement news) => news.Action switch
    {
        Announcement.PLAY_NOW => () => Play(news),
        Announcement.SPINNING_WHEEL => WheelOf(news) is { } wheel ? () => PopupManager.Instance.Show(wheel) : null,
        _ => Ways.To(news.Action),
    };

    /// <summary>At the table that suits the player best, of those that are named or of all.</summary>
    private static void Play(Announcement news)
    {
        var tables = TournamentManager.Instance.GetCurrentActiveTournamentsByType(TournamentType.CashGame);
        if (news.Extras.TemplateIds.Count > 0) tables = tables.Where(table => news.Extras.TemplateIds.Contains(table.Template.WorldTemplateId));
        PopupManager.Instance.Show(new CashGameChoice(TournamentManager.Instance.GetRecommendedCashGameTournament(tables)));
    }

    /// <summary>The wheel that the news is about, for which there has to be a token.</summary>
    private static SpinningWheelItem? WheelOf(Announcement news) =>
        ItemManager.Instance.ItemList.FirstOrDefault(token => token.Type == ItemTypes.SPIN_TOKEN && token.SpinningWheelConfigId == news.Extras.SpinningWheel) is { } token
            ? SpinningWheelManager.Instance.GetSpinningWheelItem(token)
            : null;
}
