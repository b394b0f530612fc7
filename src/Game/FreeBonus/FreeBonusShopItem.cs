using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.FreeBonus;

/// <summary>A well with one of the free bonuses. The player can claim it when the bucket is up.</summary>
public sealed class FreeBonusShopItem : Node
{
    private readonly FreeBonusChannel m_Channel;
    private readonly string m_Picture;
    private readonly WellView m_Well;
    private readonly Label m_Amount = new("", TextLook.Hero, 80) { Name = "FreeAmount", Y = -146, MaxWidth = 440 };
    private readonly Label m_OldAmount = new("", TextLook.Faint, 28) { Y = -198, Active = false };
    private readonly Label m_Name;
    private readonly Button m_Button;

    /// <param name="button">The picture of the button while the bonus is ready.</param>
    public FreeBonusShopItem(FreeBonusChannel channel, string button = "ui/btn_orange")
    {
        (m_Channel, m_Picture) = (channel, button);
        var isChips = channel == FreeBonusChannel.Chips;
        m_Well = new WellView(isChips ? "free/bucket_chips" : "free/bucket_money") { Y = 118 };
        m_Name = new Label(isChips ? RewardType.Chips.Name : RewardType.HalvestraMoney.Name, TextLook.Faint, 26) { Y = -216, MaxWidth = 440 };
        m_Button = new Button(button, Text.Key("FREE"), () => FreeBonusManager.Instance.CollectBonus(channel), 44)
        { Name = $"Collect{channel}", Size = new Vector2(420, 112), Y = -302 };
        Add(new Frame("ui/frame_sheet") { Size = new Vector2(512, 724), Y = -14 }, m_Well, m_Amount, m_OldAmount, m_Name, m_Button);
    }

    protected override void OnEnable()
    {
        Hear(FreeBonusEvents.OnStatusUpdated, Refresh);
        Hear(TimeEvents.OnSecondPassed, CountDown);
        Refresh();
    }

    private void Refresh()
    {
        var bonuses = FreeBonusManager.Instance;
        var isReady = bonuses.CanClaimFreeBonus(m_Channel);
        var (plain, raised) = (bonuses.GetReward(m_Channel), bonuses.GetLeaguePerkReward(m_Channel));
        // The basic amount below, which is struck out, takes some of the room.
        var isRaised = raised > plain;
        (m_Amount.Look, m_Amount.Type, m_Amount.Y) = (isReady ? TextLook.Hero : TextLook.DarkBold, isReady ? isRaised ? 68 : 80 : 56, isRaised ? -134 : -146);
        m_Amount.Text = Amounts.Written(raised);
        m_OldAmount.Active = isRaised;
        m_OldAmount.Text = Text.Marked($"<s>{Amounts.Written(plain)}</s>");
        m_Name.Y = isRaised ? -230 : -216;
        if (isReady) m_Well.DrawUp();
        else m_Well.LetDown();
        (m_Button.Interactable, m_Button.Icon) = (isReady, isReady ? null : "icons/clock");
        m_Button.Paint(isReady ? m_Picture : "ui/btn_grey");
        m_Button.Text = Text.Key("FREE");
        CountDown();
    }

    private void CountDown()
    {
        if (!m_Button.Interactable) m_Button.Text = Times.FormatTimeSeconds(FreeBonusManager.Instance.SecondsLeft(m_Channel));
    }
}
