using Quillfern.Game.Blackjack.Lobby;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Community;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Cups;
using Quillfern.Game.Friends;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Leagues;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Missions;
using Quillfern.Game.ScratchCards;
using Quillfern.Game.Shop;
using Quillfern.Game.SideGames;
using Quillfern.Game.Ui;
using Quillfern.Game.Vault;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.News;

/// <summary>The names by which the server leads the player to a place in the game: from the news, or from what he is to do.</summary>
public static class Ways
{
    private static readonly Dictionary<string, (Func<bool> IsOpen, Action Go)> m_Ways = new()
    {
        ["show_cash_game"] = (Always, static () => PopupManager.Instance.Show(new CashGameChoice(Tables.GetRecommendedCashGameTournament(Tables.GetCurrentActiveTournamentsByType(TournamentType.CashGame))))),
        ["show_sit_and_go"] = (static () => Cup is not null, static () => PopupManager.Instance.Show(new CupOffer(Cup!))),
        ["show_spin_and_play"] = (static () => MerryWheel is not null, static () => CupOffers.Show(MerryWheel!)),
        ["show_bj"] = (static () => Tables.GetTournamentsByType(TournamentType.Blackjack).Any(static table => !table.Locked), static () => PopupManager.Instance.Show(new BlackjackChoice())),
        ["show_lucky_dice"] = Small("dice"),
        ["show_tower_game"] = Small("tower"),
        ["tower_game"] = Small("tower"),
        ["show_scratch_card_upsell"] = (static () => ScratchCardManager.IsAvailable, static () => PopupManager.Instance.Show<ScratchCardShopPopup>()),
        ["show_paid_roll_upsell"] = (static () => PaidRollIntroduction.IsFarEnough, static () => _ = DiceOffer.Open(ItemIds.JADE_DICE)),
        ["show_boardwalk"] = (static () => BoardwalkManager.Instance.BoardwalkData is not null, static () => PopupManager.Instance.Show<BoardwalkPopup>()),
        ["show_event_calendar"] = (static () => EventCalendarManager.Instance.EventCalendarData is not null, static () => PopupManager.Instance.Show<EventCalendarPopup>()),
        ["show_vault"] = (static () => VaultManager.Instance.VaultData is not null, static () => PopupManager.Instance.Show<VaultPopup>()),
        ["show_shop"] = (Always, static () => PopupManager.Instance.Show(new ShopVisit())),
        ["show_friends"] = (Always, static () => PopupManager.Instance.Show(new FriendList())),
        ["show_league"] = (static () => LeagueManager.Instance.LeaguesAvailable, static () => PopupManager.Instance.Show<LeaguePopup>()),
        ["show_community_challenge"] = (static () => CommunityManager.Instance.CommunityAvailable, CommunityPopups.Open),
        ["show_daily_missions"] = (Always, static () => PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily))),
        ["show_mania_missions"] = Missions(static () => ManiaMissions.Instance.Controllers.FirstOrDefault(static mania => mania.IsShown)),
        ["show_mansion_hunt"] = Missions(static () => MansionHunts.Instance.Current),
    };

    private static TournamentManager Tables => TournamentManager.Instance;

    /// <summary>The dearest that the player may play and can pay.</summary>
    private static Tournament? Cup => Tables.GetCurrentActiveTournamentsByType(TournamentType.SitNGo).LastOrDefault(static table => table.MinBuyin <= Wallet.Instance.Chips);

    private static Tournament? MerryWheel => Tables.GetCurrentActiveTournamentsByType(TournamentType.SpinAndPlay).FirstOrDefault(static table => !table.Locked);

    /// <summary>For a feature that brings a place of its own.</summary>
    public static void Add(string name, Action go) => m_Ways[name] = (Always, go);

    /// <summary>Null for a place that isn't there, or not for this player.</summary>
    public static Action? To(string name) => m_Ways.TryGetValue(name, out var way) && way.IsOpen() ? way.Go : null;

    private static bool Always() => true;

    private static (Func<bool>, Action) Small(string game) => (
        () => SideGame.All.GetValueOrDefault(game) is { } one && one.IsAvailable() && UserManager.Instance.Information.Level >= one.Level(),
        () => SideGame.All[game].Open());

    private static (Func<bool>, Action) Missions(Func<MissionController?> find) => (() => find() is not null, () =>
    {
        if (find() is { } list) PopupManager.Instance.Show(new MissionBoard(list));
    }
    );
}
