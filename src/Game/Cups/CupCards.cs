using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Hub;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Rings;

namespace Quillfern.Game.Cups;

/// <summary>Makes the lobby's cards for tables with a cup.</summary>
internal static class CupCards
{
    private static readonly HubPanelLook m_SitNGo = new("sitngo", Text.Key("SIT_AND_GO_HUB"), "lobby/feature_sitngo");
    private static readonly HubPanelLook m_Spin = new("spin", Text.Key("SPIN_AND_PLAY_HUB"), "lobby/feature_spin");

    /// <summary>
    /// Returns the table that suits the player: the most expensive one that they may join and can easily pay. Tables of events are usually
    /// preferred, but tables of limited time are never recommended. If no table suits the player, returns the first one. Null if there are no
    /// tables.
    /// </summary>
    public static Tournament? Recommend(IReadOnlyList<Tournament> tables) =>
        tables.Where(static table => table is { State: TournamentState.Open, Locked: false, LimitedTime: false })
            .Where(static table => SpareBuyIns(table.Type) * table.MinBuyin <= Wallet.Instance.Chips)
            .MaxBy(static table => (table.Template.IsGameEvent && !TableAdvice.AreEventsLikeOthers, table.MinBuyin)) ?? tables.FirstOrDefault();

    /// <summary>
    /// Returns the wheel to which buttons outside the lobby lead: the one with the highest buy-ins that the player can easily pay, otherwise the
    /// cheapest. Null if the player may sit at none of them.
    /// </summary>
    public static Tournament? RecommendWheel(IEnumerable<Tournament> wheels)
    {
        Tournament[] open = [.. wheels.Where(static wheel => !wheel.Locked).OrderBy(static wheel => wheel.MinBuyin)];
        return open.Where(static wheel => !TableAdvice.IsNewcomer && SpareBuyIns(wheel.Type) * wheel.MaxBuyin <= Wallet.Instance.Chips)
            .MaxBy(static wheel => wheel.MaxBuyin) ?? open.FirstOrDefault();
    }

    /// <summary>
    /// Returns how many buy-ins a player should have before a table is recommended. Unless the server sets other numbers, a wheel needs
    /// more, so that nobody stakes nearly everything on it.
    /// </summary>
    private static float SpareBuyIns(TournamentType type) => type == TournamentType.SpinAndPlay
        ? DataPairManager.Instance.GetFloat("SPIN_AND_PLAY_RECOMMENDED_MULTIPLIER", 2.5f)
        : DataPairManager.Instance.GetFloat("HIDE_SIT_N_GO_FACTOR", 1);

    public static HubPanel Make(Tournament table)
    {
        var isLocked = table is { Locked: true, State: TournamentState.Locked } && CupTickets.For(table, table.MinBuyin) is null;
        var cover = isLocked ? new TableLock(table.Template.Level) { Y = 78 } : null;
        var panel = new HubPanel(table.Type == TournamentType.SpinAndPlay ? m_Spin : m_SitNGo, TableFacts.NameOf(table), MakeButton(table, () =>
        {
            cover?.Rattle();
            CupOffers.Show(table);
        }));
        panel.ShowDay(table);
        // If the table has several buy-ins, the card shows the one that suits the player.
        var buyIn = table.Template.SpinAndPlayConfigs.ElementAtOrDefault(CupOffers.LevelFor(table))?.Buyin ?? table.MinBuyin;
        var ring = TournamentAchievementManager.Instance.GetItemByTournament(table);
        if (cover is not null)
        {
            // A player who unlocks the table early should know what a seat there will cost.
            panel.AddFact(Text.Key("BUY_IN"), TableFacts.ShortOfCup(buyIn));
            panel.AddAbout(table.Template.UnlockPrice > 0 ? Text.Key("OPEN_IT_NOW") : Text.Key("OPENS_AT_LEVEL_X", ("LEVEL", $"{table.Template.Level}")));
            panel.Close(cover);
            if (ring is not null) panel.Add(new Image(ring.Drawing, 60) { Position = new Vector2(106, 82), Grey = 1 });
        }
        else
        {
            foreach (var (name, value) in TableFacts.OfCup(table, buyIn)) panel.AddFact(name, value);
            panel.Add(Seats(table.Template.SeatCount));
            if (ring is not null)
            {
                panel.Add(new Image("fx/glow", 170) { Position = new Vector2(126, 4), Light = true, Tint = "#FFD27AB0" });
                panel.Add(new Image(ring.Drawing, 92) { Position = new Vector2(126, 6) });
            }
        }
        panel.Feature.Show(table.Template.LocationIconUrl);
        return panel;
    }

    private static Button MakeButton(Tournament table, Action press)
    {
        var name = $"Play{table.Type}Button";
        return table switch
        {
            { State: TournamentState.ComingSoon } =>
                new("ui/btn_grey", Text.Key("COMING_SOON"), static () => { }, 32) { Name = "ClosedButton", Interactable = false },
            // The popup says when the table opens, and what can be won there.
            { State: TournamentState.AvailableSoon } => new("ui/btn_grey", Text.Key("COMING_SOON"), press, 32) { Name = name },
            // The server doesn't report when maintenance ends, so the player may try.
            { State: TournamentState.Maintenance } => new("ui/btn_grey", Text.Key("MAINTENANCE"), press, 32) { Name = name },
            _ when CupTickets.For(table, table.MinBuyin) is not null => new("ui/btn_green", Text.Key("USE_TICKET"), press, 38) { Name = name },
            { Locked: true, Template.UnlockPrice: > 0 and var price } =>
                new("ui/btn_green", TableFacts.ShortOfCup(price), press, 42) { Name = name, Icon = "icons/board_money" },
            { Locked: true } => new("ui/btn_grey", Text.Key("LEVEL_X", ("LEVEL", $"{table.Template.Level}")), press, 38) { Name = name },
            _ => new("ui/btn_green", Text.Key("PLAY_NOW_HUB"), press, 38) { Name = name },
        };
    }

    /// <summary>Shows the number of seats, at the lower edge of the picture.</summary>
    private static Frame Seats(int count) => new("ui/label")
    {
        Size = new Vector2(92, 46),
        Position = new Vector2(-122, -28),
        Content = { new Image("icons/person", 34) { X = -20 }, new Label($"{count}", TextLook.Plain, 26) { X = 20 } },
    };
}
