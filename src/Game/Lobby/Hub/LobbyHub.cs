using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby.Hub;

/// <summary>
/// The lobby: the village at evening, the kinds of tables as cards in its middle, the two hosts beside them. The cash table that suits the
/// player is offered in one press.
/// </summary>
public sealed class LobbyHub : Node
{
    private readonly Node m_Panels = new() { Name = "Panels", Size = Screen.Design };
    private readonly PuppetView m_Host = new("host");
    private readonly PuppetView m_Robin = new("robin");
    private readonly Node m_HostPlace;
    private readonly Node m_RobinPlace;

    public LobbyHub()
    {
        Stretch = 0;
        m_HostPlace = new Node { Anchor = Anchors.BottomLeft, Content = { m_Host } };
        m_RobinPlace = new Node { Anchor = Anchors.BottomRight, Content = { new Image("board/die_paper", 230) { Y = 104 }, m_Robin } };
        m_Robin.Y = 182;
        Add(new Backdrop());
        Add(new Shade("#0B1526B0", "#0B152600") { Anchor = Anchors.Top, Sides = (0, 0), Height = 190 });
        Add(new Shade("#0B152600", "#0B1526A0") { Anchor = Anchors.Bottom, Sides = (0, 0), Height = 180 });
        Add(m_HostPlace);
        Add(m_RobinPlace);
        Add(m_Panels);
        Add(new LobbyHud());
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var tall = WindowShape.IsTall;
        m_Panels.Scale = new Vector2(tall ? 1.2f : 1);
        m_Panels.Y = tall ? 40 : 0;
        // Where the cards take the whole width, the hosts stand lower, in front of them.
        m_HostPlace.Position = tall ? new Vector2(300, 30) : new Vector2(196, 40);
        m_RobinPlace.Position = tall ? new Vector2(-270, 30) : new Vector2(-176, 40);
        m_HostPlace.Scale = m_RobinPlace.Scale = new Vector2(tall ? 1.28f : 1);
        m_Host.Scale = new Vector2(0.66f);
        m_Robin.Scale = new Vector2(0.6f);
    }

    protected override void OnCreate()
    {
        TournamentManager.Instance.Changed += Fill;
        Fill();
        m_Host.Puppet.Play("welcome", loop: false);
        m_Host.Puppet.Queue("idle");
        m_Robin.Puppet.Play("idle");
    }

    protected override void OnDestroy()
    {
        if (TournamentManager.HasInstance) TournamentManager.Instance.Changed -= Fill;
    }

    private void Fill()
    {
        m_Panels.Clear();
        var tables = TournamentManager.Instance;
        if (tables.GetRecommendedCashGameTournament() is { } cash) ShowPanels(cash);
        else m_Panels.Add(new ClosedNotice { Y = 20 });
    }

    private void ShowPanels(Tournament cash)
    {
        var tables = TournamentManager.Instance;
        Place(Soon(new HubPanelLook("sitngo", "SIT_AND_GO_HUB", "feature_sitngo"), tables.GetTournamentsByType(TournamentType.SitNGo).FirstOrDefault()), -424, 386, 0.08f);
        Place(Soon(new HubPanelLook("spin", "SPIN_AND_PLAY_HUB", "feature_spin"), tables.GetTournamentsByType(TournamentType.SpinAndPlay).FirstOrDefault()), 424, 386, 0.16f);
        m_Panels.Add(new Image("fx/glow", 980) { Y = 40, Tint = "#FFD27A90", Light = true });
        Place(CashPanel(cash), 0, 430, 0);
    }

    private void Place(HubPanel? panel, float x, float width, float delay)
    {
        if (panel is null) return;
        panel.Position = new Vector2(x, 18);
        panel.Scale = new Vector2(width / panel.Size.X);
        m_Panels.Add(panel);
        panel.Appear(delay);
    }

    private static HubPanel CashPanel(Tournament table) => new(
        new HubPanelLook("cash", "CASH_GAME_HUB", TableFacts.PileOf(table)["lobby/".Length..], 316, 90),
        TableFacts.NameOf(table),
        [(Text.Key("BLINDS"), TableFacts.Blinds(table)), (Text.Key("BUY_IN"), TableFacts.Range(BuyInRange.Of(table)))],
        "btn_orange",
        Text.Key("PLAY_NOW_HUB"),
        () => PopupManager.Instance.Show(new CashGameChoice(table)));

    /// <summary>What is announced stands there and says so.</summary>
    private static HubPanel? Soon(HubPanelLook look, Tournament? table) => table is null
        ? null
        : new HubPanel(
            look, TableFacts.NameOf(table),
            [(Text.Key("PLAYERS"), table.Template.SeatCount.ToString()), (Text.Key("BLINDS"), TableFacts.Blinds(table))],
            "btn_grey", Text.Key("COMING_SOON"), static () => { }) { IsClosed = true };
}
