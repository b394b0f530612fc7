using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Bailout;

public sealed record BailoutOffer(long Chips) : IPopupArguments<BailoutPopup>;

/// <summary>
/// Offers chips to a player who has hardly any left. If they can't claim the chips yet, the button shows how long they have to wait.
/// </summary>
public sealed class BailoutPopup : BasePopup<BailoutOffer>
{
    private Button? m_Claim;

    /// <summary>What the player can do until they can claim the chips.</summary>
    private Row m_Meanwhile = new();
    private Label m_Words = new("", TextLook.Read, 28);

    /// <summary>Whether the popup closes when another table comes on screen, since it may offer to leave the table.</summary>
    public override bool CloseOnPokerGameDeactivated => true;

    private string Gift => Amounts.Written(Arguments.Chips);
    private static long SecondsLeft => TimeManager.Instance.SecondsUntil(FreeCurrencyManager.Instance.BailoutCooldownTime);

    protected override Node Build()
    {
        var offers = new Column
        {
            Padding = new Edges(72, 100, 72, 56),
            Spacing = 36,
            Content =
            {
                new Showpiece(new Vector2(776, 240), new Image("free/bucket_chips", 206) { Position = new Vector2(-220, 4) })
                {
                    Content = { new Label(Gift, TextLook.Hero, 120) { Name = "BailoutAmount", X = 124, MaxWidth = 460 } },
                },
                (m_Words = new Label("", TextLook.Read, 28) { Size = new Vector2(760, 0), Wraps = true }),
                new Row
                {
                    Spacing = 32,
                    Content =
                    {
                        OtherWay,
                        (m_Claim = new Button("ui/btn_orange", Text.Key("CLAIM"), Claim, 46) { Name = "ClaimButton", Size = new Vector2(372, 120) }),
                    },
                },
            },
        };
        m_Meanwhile = new Row { Spacing = 32 };
        if (Handout.Best?.Button("ui/btn_green", Hide) is { } free) m_Meanwhile.Add(free);
        if (AffordableGame is { } game) m_Meanwhile.Add(game);
        foreach (var way in m_Meanwhile.Children) way.Size = new Vector2(m_Meanwhile.Children.Count > 1 ? 372 : 776, 104);
        if (m_Meanwhile.Children.Count > 0) offers.Add(m_Meanwhile);
        return new PopupPanel(Text.Key("BAILOUT_TITLE"), Hide) { Size = new Vector2(920, 0), Y = -40, IsFromPembrik = true, Content = { offers } };
    }

    /// <summary>
    /// A button that leads to the merchant. If the player has lost their chips at a table and can't buy enough to play on, they can leave the
    /// table instead.
    /// </summary>
    private Button OtherWay =>
        GamesController.Instance.LostTable is { } table
        && !ShopManager.Instance.CanBuy(ShopProductCurrencyType.Chips, table.Tournament.MinBuyin - Wallet.Instance.Chips)
        ? new("ui/btn_naked", Text.Key("LEAVE_THE_TABLE"), () => Leave(table), 36) { Name = "LeaveTable", Size = new Vector2(372, 120) }
        : new("ui/btn_naked", Text.Key("VISIT_SHOP"), VisitShop, 36) { Name = "VisitShop", Size = new Vector2(372, 120) };

    /// <summary>
    /// A button that leads to a game whose lowest buy-in the player can still afford. Null if there is none. Poker comes before blackjack.
    /// </summary>
    private Button? AffordableGame => (
        from game in MissionGroupType.All
        where game.Saloon.Length > 0
        let table = TournamentManager.Instance.GetCurrentActiveTournamentsByType(Tournament.Convert(game.Saloon)).FirstOrDefault()
        where table?.MinBuyin <= Wallet.Instance.Chips
        select new DestinationButton("ui/btn_green", Text.Key("PLAY_FOR_X", ("AMOUNT", Amounts.Written(table.MinBuyin))),
            () => Destinations.To(game.Destination, [table]), 34)
        { Name = "PlayMeanwhile", Sub = Text.Key(table.LanguageKeyName), Leave = Hide }).FirstOrDefault();

    protected override void OnShown() => CountDown();
    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, CountDown);

    private void Claim()
    {
        Hide();
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
    }

    private void Leave(BaseGame table)
    {
        Hide();
        table.RequestLeave();
    }

    private void VisitShop()
    {
        Hide();
        PopupManager.Instance.Show(new ShopVisit(ShopProductCurrencyType.Chips));
    }

    private void CountDown()
    {
        if (m_Claim is null) return;
        m_Claim.Interactable = SecondsLeft < 1;
        // Once the player can claim the chips, nothing else is offered: with chips from elsewhere, they might have too many to claim these.
        m_Meanwhile.Active = !m_Claim.Interactable;
        m_Words.Text = Text.Key(m_Claim.Interactable ? "LOW_ON_CHIPS_BAILOUT" : "BAILOUT_COMES_LATER", ("AMOUNT", Gift));
        m_Claim.Paint(m_Claim.Interactable ? "ui/btn_orange" : "ui/btn_grey");
        m_Claim.Icon = m_Claim.Interactable ? null : "icons/clock";
        m_Claim.Text = m_Claim.Interactable ? Text.Key("CLAIM") : Times.FormatTimeSeconds(SecondsLeft);
    }
}
