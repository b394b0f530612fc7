using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Cups;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Hub;

/// <summary>The kinds of tables as cards: in the middle the cash table that suits the player, beside it what is announced.</summary>
public sealed class HubSelector : Node
{
    private const float FROM_MIDDLE = 424;
    private const float DEAL_SECONDS = 0.45f, SECONDS_BETWEEN = 0.2f;

    private static readonly HubPanelLook m_SitNGo = new("sitngo", Text.Key("SIT_AND_GO_HUB"), "lobby/feature_sitngo");
    private static readonly HubPanelLook m_Spin = new("spin", Text.Key("SPIN_AND_PLAY_HUB"), "lobby/feature_spin");

    private static TournamentManager Tables => TournamentManager.Instance;

    /// <summary>Nobody can sit down anywhere.</summary>
    public bool IsEmpty { get; private set; }

    /// <summary>The things on the cards jump one after the other.</summary>
    public void Greet()
    {
        foreach (var (i, panel) in Children.OfType<HubPanel>().OrderBy(static panel => panel.X).Index()) panel.Feature.Hop(0.3f + i * 0.12f);
    }

    protected override void OnCreate()
    {
        Tables.Changed += Fill;
        HubEvents.OnCardsHeldBack += HoldBack;
        HubEvents.OnCardsDealt += Deal;
        Fill();
    }

    protected override void OnDestroy()
    {
        if (TournamentManager.HasInstance) Tables.Changed -= Fill;
        HubEvents.OnCardsHeldBack -= HoldBack;
        HubEvents.OnCardsDealt -= Deal;
    }

    private void HoldBack() => (Alpha, Interactable) = (0, false);

    private void Deal()
    {
        (Alpha, Interactable) = (1, true);
        foreach (var (i, panel) in Children.OfType<HubPanel>().OrderBy(static panel => panel.X).Index())
        {
            var (place, turn) = (panel.Y, i * SECONDS_BETWEEN);
            panel.Y -= Screen.Design.Y;
            panel.TweenY(place, DEAL_SECONDS, Ease.OutBack).Delay(turn);
            panel.Feature.Hop(turn + DEAL_SECONDS);
        }
    }

    private void Fill()
    {
        Clear();
        var cash = FindCashTable();
        IsEmpty = cash is null;
        if (cash is null)
        {
            Add(new ClosedNotice { Y = 10 });
            return;
        }
        if (FindCup() is { } cup) AddPanel(TournamentType.SitNGo, CupPanel(cup), new Vector2(-FROM_MIDDLE, 16), 386);
        if (Tables.GetTournamentsByType(TournamentType.SpinAndPlay).FirstOrDefault() is { } wheel)
            AddPanel(TournamentType.SpinAndPlay, WheelPanel(wheel), new Vector2(FROM_MIDDLE, 16), 386);
        Add(new Image("fx/glow", 980) { Y = 40, Tint = "#FFD27A90", Light = true });
        AddPanel(TournamentType.CashGame, CashPanel(cash), new Vector2(0, 20), 430);
    }

    /// <summary>One at which the player can sit down, if there is any.</summary>
    private static Tournament? FindCashTable() =>
        Tables.GetRecommendedCashGameTournament(Tables.GetCurrentActiveTournamentsByType(TournamentType.CashGame))
            ?? Tables.GetRecommendedCashGameTournament(
                Tables.GetTournamentsByType(TournamentType.CashGame).Where(static table => table.IsActive || table.IsAnnouncing));

    private static HubPanel CashPanel(Tournament table)
    {
        var look = new HubPanelLook("cash", Text.Key("CASH_GAME_HUB"), TableFacts.PileOf(table), 316, 90);
        var panel = new HubPanel(look, TableFacts.NameOf(table), table.State switch
        {
            TournamentState.ComingSoon or TournamentState.AvailableSoon => Closed("COMING_SOON"),
            // Nobody tells when it is over, so he may ask.
            TournamentState.Maintenance => Open(table, "ui/btn_grey", "MAINTENANCE"),
            _ => Open(table, "ui/btn_orange", "PLAY_NOW_HUB"),
        });
        panel.AddFact(Text.Key("BLINDS"), TableFacts.Blinds(table));
        panel.AddFact(Text.Key("BUY_IN"), TableFacts.Range(BuyInRange.Of(table)));
        panel.Feature.Show(table.Template.LocationIconUrl);
        return panel;
    }

    /// <summary>The dearest that he may play and can pay; else the first.</summary>
    private static Tournament? FindCup() =>
        Tables.GetCurrentActiveTournamentsByType(TournamentType.SitNGo).LastOrDefault(static table => table.MinBuyin <= Wallet.Instance.Chips)
            ?? Tables.GetTournamentsByType(TournamentType.SitNGo).FirstOrDefault();

    private static HubPanel CupPanel(Tournament table)
    {
        var panel = new HubPanel(m_SitNGo, TableFacts.NameOf(table), CupButton(table));
        panel.AddFact(Text.Key("FIRST_PRIZE"), TableFacts.Short(table.Template.PrizeDistribution.FirstOrDefault(), 1_000_000));
        panel.AddFact(Text.Key("BUY_IN"), TableFacts.Short(table.MinBuyin, 1_000_000));
        panel.Feature.Show(table.Template.LocationIconUrl);
        return panel;
    }

    /// <summary>With the buy-in that suits the player's chips.</summary>
    private static HubPanel WheelPanel(Tournament table)
    {
        var panel = new HubPanel(m_Spin, TableFacts.NameOf(table), CupButton(table));
        if (table.Template.SpinAndPlayConfigs.ElementAtOrDefault(Tables.GetSpinAndPlayRecommendedJackpotID(table)) is { } level)
        {
            panel.AddFact(Text.Key("MOST_TO_WIN"), TableFacts.Short(level.MaxPrize, 100_000_000));
            panel.AddFact(Text.Key("BUY_IN"), TableFacts.Short(level.Buyin, 1_000_000));
        }
        panel.Feature.Show(table.Template.LocationIconUrl);
        return panel;
    }

    private void AddPanel(TournamentType game, HubPanel panel, Vector2 place, float width)
    {
        foreach (var mark in Features.Bring(feature => feature.OnCard(game))) panel.Add(mark);
        panel.Position = place;
        panel.Scale = new Vector2(width / panel.Size.X);
        Add(panel);
    }

    private static Button Open(Tournament table, string look, string text) =>
        new(look, Text.Key(text), () => PopupManager.Instance.Show(new CashGameChoice(table)), 38) { Name = "PlayButton" };

    private static Button CupButton(Tournament table) => table.State switch
    {
        TournamentState.ComingSoon or TournamentState.AvailableSoon => Closed("COMING_SOON"),
        TournamentState.Maintenance => Closed("MAINTENANCE"),
        _ => new("ui/btn_green", Text.Key("PLAY_NOW_HUB"), () => CupOffers.Show(table), 38) { Name = $"Play{table.Type}Button" },
    };

    private static Button Closed(string reason) => new("ui/btn_grey", Text.Key(reason), static () => { }, 32) { Name = "ClosedButton", Interactable = false };
}
