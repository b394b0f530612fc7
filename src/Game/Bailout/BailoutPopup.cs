using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Shop;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Bailout;

public sealed record BailoutOffer(long Chips) : IPopupArguments<BailoutPopup>;

/// <summary>
/// Offers chips to a player who has hardly any left. If they can't claim the chips yet, the button shows how long they have to wait.
/// </summary>
public sealed class BailoutPopup : BasePopup<BailoutOffer>
{
    private Button? m_Claim, m_Elsewhere;
    private Label m_Words = new("", TextLook.Read, 28);

    private string Gift => Amounts.Written(Arguments.Chips);
    private static long SecondsLeft => FreeCurrencyManager.Instance.BailoutCooldownTime - TimeManager.Instance.GetLongServerTimeSeconds();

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
                        new Button("ui/btn_naked", Text.Key("VISIT_SHOP"), VisitShop, 36) { Name = "VisitShop", Size = new Vector2(372, 120) },
                        (m_Claim = new Button("ui/btn_orange", Text.Key("CLAIM"), Claim, 46) { Name = "ClaimButton", Size = new Vector2(372, 120) }),
                    },
                },
            },
        };
        m_Elsewhere = Handout.Best?.Button("ui/btn_green", Hide);
        if (m_Elsewhere is not null)
        {
            m_Elsewhere.Size = new Vector2(776, 104);
            offers.Add(m_Elsewhere);
        }
        return new PopupPanel(Text.Key("BAILOUT_TITLE"), Hide) { Size = new Vector2(920, 0), Y = -40, IsFromPembrik = true, Content = { offers } };
    }

    protected override void OnShown() => CountDown();
    protected override void OnEnable() => Hear(TimeEvents.OnSecondPassed, CountDown);

    private void Claim()
    {
        Hide();
        _ = FreeCurrencyManager.Instance.ClaimBailoutChips();
    }

    private void VisitShop()
    {
        Hide();
        PopupManager.Instance.Show(new ShopVisit());
    }

    private void CountDown()
    {
        if (m_Claim is null) return;
        m_Claim.Interactable = SecondsLeft < 1;
        // With free chips from elsewhere, the player might have too many to be helped.
        m_Elsewhere?.Active = !m_Claim.Interactable;
        m_Words.Text = Text.Key(m_Claim.Interactable ? "LOW_ON_CHIPS_BAILOUT" : "BAILOUT_COMES_LATER", ("AMOUNT", Gift));
        m_Claim.Paint(m_Claim.Interactable ? "ui/btn_orange" : "ui/btn_grey");
        m_Claim.Icon = m_Claim.Interactable ? null : "icons/clock";
        m_Claim.Text = m_Claim.Interactable ? Text.Key("CLAIM") : Times.FormatTimeSeconds(SecondsLeft);
    }
}
