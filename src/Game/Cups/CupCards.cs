using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.Protocol.Cups;

namespace Quillfern.Game.Cups;

/// <summary>Makes the lobby's cards for tables with a cup.</summary>
internal static class CupCards
{
    private static readonly HubPanelLook m_SitNGo = new("sitngo", Text.Key("SIT_AND_GO_HUB"), "lobby/feature_sitngo");
    private static readonly HubPanelLook m_Spin = new("spin", Text.Key("SPIN_AND_PLAY_HUB"), "lobby/feature_spin");

    private static DataPairManager Pairs => DataPairManager.Instance;

    /// <summary>
    /// Returns the table that lies on top of its cards. Of those whose highest buy-in is lower than the player's chips, this is the table of a
    /// running event, or else the last one. If there is none, returns the first table. Null if there are no tables.
    /// </summary>
    /// <param name="tables">Tables of one kind, in the lobby's order.</param>
    public static Tournament? Recommend(IReadOnlyList<Tournament> tables)
    {
        // An announced table would hide those at which the player can sit down now.
        Tournament[] open = [.. tables.Where(static table => table is { Locked: false, State: TournamentState.Open or TournamentState.Maintenance })];
        var chips = Wallet.Instance.Chips / Pairs.GetFloat(CupSettings.SPARE_CUP_BUY_INS, 1);
        var affordable = Array.FindAll(open, table => table.MaxBuyin < chips);
        var special = Pairs.GetBool("EXCLUDE_GAME_EVENT_FROM_HUB_SCROLL_LOGIC") ? null : Array.Find(affordable, static table => table.Template.IsGameEvent);
        return special ?? affordable.LastOrDefault() ?? open.FirstOrDefault() ?? tables.FirstOrDefault();
    }

    /// <summary>
    /// Returns the wheel to which buttons outside the lobby lead: the one with the highest buy-ins that the player can easily pay, otherwise the
    /// cheapest. Null if the player may sit at none of them.
    /// </summary>
    public static Tournament? RecommendWheel(IEnumerable<Tournament> wheels)
    {
        Tournament[] open = [.. wheels.Where(static wheel => !wheel.Locked).OrderBy(static wheel => wheel.MinBuyin)];
        var spare = Pairs.GetFloat(CupSettings.SPARE_WHEEL_BUY_INS, 2.5f);
        return open.Where(wheel => !TableAdvice.IsNewcomer && spare * wheel.MaxBuyin <= Wallet.Instance.Chips)
            .MaxBy(static wheel => wheel.MaxBuyin) ?? open.FirstOrDefault();
    }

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
            panel.AddAbout(table.Template.UnlockPrice > 0 ? Text.Key("OPEN_IT_NOW") : Text.Key("LEVEL_X_REQUIRED", ("LEVEL", $"{table.Template.Level}")));
            panel.Close(cover);
            if (ring is not null) panel.Add(new Image(ring.Drawing, 60) { Position = new Vector2(106, 82), Grey = 1 });
        }
        else if (table.State == TournamentState.ComingSoon)
        {
            panel.Close(new Node());
            if (ring is not null) panel.Add(new Image(ring.Drawing, 60) { Position = new Vector2(106, 82), Grey = 1 });
        }
        else
        {
            foreach (var (name, value) in TableFacts.OfCup(table, buyIn)) panel.AddFact(name, value);
            panel.AddToPicture(Seats(table.Template.SeatCount));
            if (ring is not null)
            {
                panel.AddToPicture(new Image("fx/glow", 170) { Position = new Vector2(126, 4), Light = true, Tint = "#FFD27AB0" });
                panel.AddToPicture(new Image(ring.Drawing, 92) { Position = new Vector2(126, 6) });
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
