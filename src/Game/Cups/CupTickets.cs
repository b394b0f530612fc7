using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <summary>Items that pay for the cheapest seat at a table instead of chips. They open the table to players of any level.</summary>
internal static class CupTickets
{
    /// <summary>
    /// Lets the player use a ticket, which leads to the table that takes it. This isn't possible while they sit at a table, where another
    /// button opens further tables.
    /// </summary>
    public static ItemAction Action { get; } = new(Text.Key("USE"), Use)
    {
        WhyNot = static () => Stage.Current.Scenes.Current == SceneNames.POKER_SCENE ? Text.Key("CANNOT_USE_TICKET_IN_POKER") : (Text?)null,
        Fits = static item => TableOf(item) is not null,
    };

    /// <summary>Returns the ticket with which the player would pay. Null if they would pay with chips.</summary>
    public static ItemData? For(Tournament table, long buyIn) => Features.Ask(() =>
    {
        var ticket = table.Template.FeeItemId;
        var pays = buyIn == table.MinBuyin && InventoryManager.Instance.GetInventoryAmount(ticket) > CountPromised(ticket);
        return pays ? ItemManager.Instance.GetItemData(ticket) : null;
    }, null);

    /// <summary>
    /// Returns how many tickets are already needed by cups that still wait for players. Each cup takes one ticket when it begins.
    /// </summary>
    private static int CountPromised(int ticket) => GamesController.Instance.Games
        .Count(game => game.Tournament.Template.FeeItemId == ticket && game.BuyIn == game.Tournament.MinBuyin && !game.Table.HasBegun);

    /// <summary>Returns the table that takes a ticket; null if there is none.</summary>
    private static Tournament? TableOf(ItemData ticket) =>
        TournamentManager.Instance.Tournaments.FirstOrDefault(table => table.Template.FeeItemId == ticket.ItemId);

    private static Task Use(ItemData ticket)
    {
        var table = TableOf(ticket);
        if (table is null or { IsOver: true }) PopupManager.Instance.Show(Refusal("CANNOT_USE_TICKET_TOURNAMENT_EXPIRED"));
        else if (table.IsActive) Open(table);
        else
            PopupManager.Instance.Show(Refusal("CANNOT_USE_TICKET_TOURNAMENT_COMING_SOON") with
            {
                // Only a table that has been announced can be looked at before it opens.
                ButtonText = table.IsAnnouncing ? Text.Key("SHOW") : default,
                ButtonAction = table.IsAnnouncing ? () => Open(table) : null,
                ShowCloseButton = table.IsAnnouncing,
            });
        return Task.CompletedTask;
    }

    private static void Open(Tournament table)
    {
        PopupManager.Instance.Hide<InventoryPopup>();
        CupOffers.Show(table);
    }

    private static MessagePopupParams Refusal(string message) => new() { Title = Text.Key("CANNOT_USE"), Message = Text.Key(message) };
}
