using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Cups;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Lobby.Hub;

/// <summary>The kinds of tables as cards. The cash table that suits the player is in the middle, with the cups on both sides.</summary>
public sealed class HubSelector : Node
{
    private const float FROM_MIDDLE = 424;
    private const float DEAL_SECONDS = 0.45f, SECONDS_BETWEEN = 0.2f, SECONDS_TO_READ = 2;

    private readonly List<CupDeck> m_Decks = [];

    /// <summary>The uid of an event's table that stays in the middle until the player leaves the lobby. Null if there is none.</summary>
    private string? m_News;

    /// <summary>The cash table in the middle. Null if there is none.</summary>
    private Tournament? m_Cash;
    private bool m_HaveChipsChanged, m_IsUnlocking;

    private static TournamentManager Tables => TournamentManager.Instance;

    /// <summary>All cards, from left to right.</summary>
    private IEnumerable<HubPanel> Panels => Find<HubPanel>().OrderBy(static panel => panel.WorldPosition.X).ToArray();

    /// <summary>Whether there are no tables at all. The lobby then only shows a notice.</summary>
    public bool IsEmpty => m_Cash is null && m_Decks.Count == 0;

    /// <summary>Lets the objects on the cards jump one after the other.</summary>
    public void Greet()
    {
        foreach (var (i, panel) in Panels.Index()) panel.Feature.Hop(0.3f + i * 0.12f);
    }

    protected override void OnCreate()
    {
        Hear(Tables.Changed, Fill);
        Hear(ItemEvents.OnNewItemsAcquired, ShowTickets);
        HearAny(UserEvents.OnChipsChanged, () => m_HaveChipsChanged = true);
        Hear(HubEvents.OnCardsHeldBack, HoldBack);
        Hear(HubEvents.OnCardsDealt, Deal);
        Fill();
    }

    protected override void OnEnable()
    {
        m_IsUnlocking = false;
        Run(ShowUnlocked());
        Run(FollowPurse());
    }

    private void HoldBack() => (Alpha, Interactable) = (0, false);

    private void Deal()
    {
        (Alpha, Interactable) = (1, true);
        foreach (var (i, panel) in Panels.Index())
        {
            var (place, turn) = (panel.Y, i * SECONDS_BETWEEN);
            panel.Y -= Screen.Design.Y;
            panel.TweenY(place, DEAL_SECONDS, Ease.OutBack).Delay(turn);
            panel.Feature.Hop(turn + DEAL_SECONDS);
        }
    }

    /// <summary>Draws the cards again when the player has got tickets, since these pay for seats.</summary>
    private void ShowTickets(IReadOnlyList<ItemData> gained)
    {
        if (gained.Any(static item => item.HasTag(ItemTags.TICKET))) Fill();
    }

    private void Fill()
    {
        CupDeck[] before = [.. m_Decks];
        m_Decks.Clear();
        Clear();
        m_Cash = FindCashTable();
        AddCups(TournamentType.SitNGo, -FROM_MIDDLE, before);
        AddCups(TournamentType.SpinAndPlay, FROM_MIDDLE, before);
        if (IsEmpty)
        {
            Add(new ClosedNotice { Y = 10 });
            return;
        }
        Add(new Image("fx/glow", 980) { Y = 40, Tint = "#FFD27A90", Light = true });
        var panel = m_Cash is null ? NoCashPanel() : CashPanel(m_Cash);
        (panel.Position, panel.Scale) = (new Vector2(0, 20), new Vector2(430 / panel.Size.X));
        if (m_Cash is not null) Mark(panel, TournamentType.CashGame);
        Add(panel);
    }

    /// <param name="before">
    /// The decks that are being replaced. Their top cards stay on top, unless an event has just brought a table.
    /// </param>
    private void AddCups(TournamentType type, float x, CupDeck[] before)
    {
        Tournament[] tables = [.. Tables.GetTournamentsByType(type).OrderBy(static table => table.DisplayIndex)];
        var last = Array.Find(before, deck => deck.Top.Type == type);
        var top = TableAdvice.TakeNewEvent(tables)
            ?? Array.Find(tables, table => table.Uid == last?.Top.Uid) ?? CupCards.Recommend(tables);
        if (top is null) return;
        var deck = new CupDeck(tables, top, Marker(type), last) { Position = new Vector2(x, 16), Scale = new Vector2(386 / 400f) };
        m_Decks.Add(deck);
        Add(deck);
    }

    /// <summary>
    /// Shows the tables that new levels have opened, one after the other, while no popup is open. Each table stays on top of its cards
    /// until the next one is shown or a popup opens. Then the table that suits the player's chips takes its place.
    /// </summary>
    private IEnumerator ShowUnlocked()
    {
        var waiting = Tables.UnlockedTournamentsDuringGameplay;
        while (true)
        {
            yield return new Until(() => waiting.Count > 0 && Attention.IsFreeFor(Unasked.LobbyChange));
            var next = waiting[0];
            waiting.RemoveAt(0);
            if (DeckOf(next) is not { } deck) continue;
            m_IsUnlocking = true;
            yield return deck.Unlock(next);
            m_IsUnlocking = false;
            yield return new Seconds(SECONDS_TO_READ);
            yield return new Until(() => waiting.Count > 0 || PopupManager.Instance.Top is not null);
            // The cards may have been drawn again meanwhile.
            if (DeckOf(next) is { } now && now.Top.Uid == next.Uid) now.LayFitting();
        }

        CupDeck? DeckOf(Tournament table) => m_Decks.Find(deck => deck.Holds(table));
    }

    /// <summary>
    /// Draws cards again when the player's chips have changed and other tables or buy-ins suit them. This waits until no popup is open, no
    /// lock is springing open and the player isn't pressing anything.
    /// </summary>
    private IEnumerator FollowPurse()
    {
        while (true)
        {
            yield return new Until(() =>
                m_HaveChipsChanged && !m_IsUnlocking && Stage.Current.Pointer.Held == 0 && Attention.IsFreeFor(Unasked.LobbyChange));
            m_HaveChipsChanged = false;
            foreach (var deck in m_Decks) deck.Refresh();
            if (FindCashTable()?.Uid != m_Cash?.Uid) Fill();
        }
    }

    /// <summary>Returns a lambda for a deck. If it were written in <see cref="AddCups"/>, it would keep the deck before that in memory.</summary>
    private static Action<HubPanel> Marker(TournamentType game) => panel => Mark(panel, game);

    private static void Mark(HubPanel panel, TournamentType game)
    {
        panel.Add([.. Features.Bring(feature => feature.OnCard(game))]);
    }

    /// <summary>
    /// Returns a cash table at which the player can sit down. If there is none, returns one that shows what the player has to wait for.
    /// Null if there are no cash tables.
    /// </summary>
    private Tournament? FindCashTable()
    {
        var open = Tables.GetCurrentActiveTournamentsByType(TournamentType.CashGame).ToArray();
        m_News = TableAdvice.TakeNewEvent(open)?.Uid ?? m_News;
        return Array.Find(open, table => table.Uid == m_News) ?? Tables.GetRecommendedCashGameTournament(open) ?? Tables.GetRecommendedCashGameTournament()
            ?? Tables.GetTournamentsByType(TournamentType.CashGame).MinBy(static table => table.Template.Level);
    }

    private static HubPanel CashPanel(Tournament table)
    {
        var look = new HubPanelLook("cash", Text.Key("CASH_GAME_HUB"), TableFacts.PileOf(table), 316, 90);
        var panel = new HubPanel(look, TableFacts.NameOf(table), table.State switch
        {
            TournamentState.ComingSoon or TournamentState.AvailableSoon => Closed("COMING_SOON"),
            // The server doesn't report when maintenance ends, so the player may try.
            TournamentState.Maintenance => Open(table, "ui/btn_grey", Text.Key("MAINTENANCE")),
            TournamentState.Locked => Open(table, "ui/btn_grey", Text.Key("LEVEL_X", ("LEVEL", $"{table.Template.Level}"))),
            _ => Open(table, "ui/btn_orange", Text.Key("PLAY_NOW_HUB")),
        });
        panel.ShowDay(table);
        panel.AddFact(Text.Key("BLINDS"), TableFacts.Blinds(table));
        panel.AddFact(Text.Key("BUY_IN"), TableFacts.Range(BuyInRange.Of(table)));
        panel.Feature.Show(table.Template.LocationIconUrl);
        return panel;
    }

    /// <summary>Makes the card for the middle while there are cups but no cash tables.</summary>
    private static HubPanel NoCashPanel() =>
        new(new("cash", Text.Key("CASH_GAME_HUB"), "lobby/pile_1", 316, 90), Text.Key("MAINTENANCE"), ClosedNotice.LookAgain(32));

    private static Button Open(Tournament table, string look, Text text) =>
        new(look, text, () => PopupManager.Instance.Show(new CashGameChoice(table)), 38) { Name = "PlayButton" };

    private static Button Closed(string reason) => new("ui/btn_grey", Text.Key(reason), static () => { }, 32) { Name = "ClosedButton", Interactable = false };
}
