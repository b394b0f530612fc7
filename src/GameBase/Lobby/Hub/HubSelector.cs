using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>The kinds of tables as cards. The cash table that suits the player is in the middle, with the cards of features around it.</summary>
public sealed class HubSelector : HubCards
{
    private const float DEAL_SECONDS = 0.45f, SECONDS_BETWEEN = 0.2f, BETWEEN_LOCKS = 0.35f;

    /// <summary>How far the cards swing beyond their places when they are dealt. More would cover the player's progress above them.</summary>
    private const float SWING = 24;

    /// <summary>Seconds until all locks are open that a new player sees in front of the cards.</summary>
    public const float UNLOCK_SECONDS = HubPanel.UNLOCK_SECONDS + 2 * BETWEEN_LOCKS;

    private readonly Node m_Middle = new();

    /// <summary>The cash table in the middle. Null if there is none.</summary>
    private Tournament? m_Cash;

    public HubSelector()
    {
        Add([.. Features.Bring(static feature => feature.BesideCash)]);
        Add(m_Middle);
    }

    private static TournamentManager Tables => TournamentManager.Instance;

    /// <summary>All cards, from left to right.</summary>
    private IEnumerable<HubPanel> Panels => Find<HubPanel>().OrderBy(static panel => panel.WorldPosition.X).ToArray();

    /// <summary>Whether there are neither cash tables nor cups. A notice then takes the place of the cards.</summary>
    public bool IsEmpty => m_Cash is null
        && !Tables.GetTournamentsByType(TournamentType.SitNGo).Concat(Tables.GetTournamentsByType(TournamentType.SpinAndPlay)).Any();

    /// <summary>Lets the objects on the cards jump one after the other.</summary>
    public void Greet()
    {
        foreach (var (i, panel) in Panels.Index()) panel.Feature.Hop(0.3f + i * 0.12f);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Hear(HubEvents.OnCardsHeldBack, HoldBack);
        Hear(HubEvents.OnCardsDealt, Deal);
        Hear(HubEvents.OnIntroDone, Unlock);
    }

    private void HoldBack() => (Alpha, Interactable) = (0, false);

    /// <summary>Deals the cards to a new player. They are locked until Mr Halvestra has introduced them.</summary>
    private void Deal()
    {
        (Alpha, Interactable) = (1, true);
        foreach (var (i, panel) in Panels.Index())
        {
            if (!panel.IsClosed) panel.Lock(level: 1);
            var (place, turn) = (panel.Y, i * SECONDS_BETWEEN);
            panel.Y -= Screen.Design.Y;
            new Sequence().Append(panel.TweenY(place + SWING, DEAL_SECONDS, Ease.OutCubic).Delay(turn))
                .Append(panel.TweenY(place, 0.2f, Ease.InOutSine)).Of(panel);
            panel.Feature.Hop(turn + DEAL_SECONDS);
        }
    }

    /// <summary>Opens the locks in front of the cards, one shortly after the other.</summary>
    private void Unlock()
    {
        foreach (var (i, panel) in Panels.Where(static panel => panel.IsLocked).Index())
            panel.DelayedAction(() => panel.Run(panel.Unlock(isHeard: true)), i * BETWEEN_LOCKS);
    }

    protected override void Fill()
    {
        m_Middle.Clear();
        m_Cash = FindCashTable();
        if (IsEmpty)
        {
            m_Middle.Add(new ClosedNotice { Y = 10 });
            return;
        }
        m_Middle.Add(new Image("fx/glow", 980) { Y = 40, Tint = "#FFD27A90", Light = true });
        var panel = m_Cash is null ? NoCashPanel() : CashPanel(m_Cash);
        (panel.Position, panel.Scale) = (new Vector2(0, 20), new Vector2(430 / panel.Size.X));
        if (m_Cash is not null) panel.AddMarks(m_Cash);
        m_Middle.Add(panel);
    }

    protected override void FollowPurse()
    {
        if (FindCashTable()?.Uid != m_Cash?.Uid) Fill();
    }

    /// <summary>
    /// Returns the cash table that suits the player. If their level is too low for all of them, returns the one that opens first. Null if
    /// there are no cash tables.
    /// </summary>
    private static Tournament? FindCashTable() =>
        Tables.GetRecommendedCashGameTournament() ?? Tables.GetTournamentsByType(TournamentType.CashGame).MinBy(static table => table.Template.Level);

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
        if (table.State == TournamentState.ComingSoon) panel.Close(new Node());
        return panel;
    }

    /// <summary>Makes the card for the middle while there are cups but no cash tables.</summary>
    private static HubPanel NoCashPanel() =>
        new(new("cash", Text.Key("CASH_GAME_HUB"), "lobby/pile_1", 316, 90), Text.Key("MAINTENANCE"), ClosedNotice.LookAgain(32));

    private static Button Open(Tournament table, string look, Text text) =>
        new(look, text, () => PopupManager.Instance.Show(new CashGameChoice(table)), 38) { Name = "PlayButton" };

    private static Button Closed(string reason) => new("ui/btn_grey", Text.Key(reason), static () => { }, 32) { Name = "ClosedButton", Interactable = false };
}
