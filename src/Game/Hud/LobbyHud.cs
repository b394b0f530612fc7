using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud;

/// <summary>Along the upper edge of the lobby: who the player is, what he owns, and the menu. Rewards fly to what they belong to.</summary>
public sealed class LobbyHud : Node
{
    private const int MOST_FLYING = 12;

    private readonly CurrencyCounter m_Chips = new("icons/chips", 330) { Name = "ChipCounter", Position = new Vector2(361, -62) };
    private readonly CurrencyCounter m_Money = new("icons/board_money", 250) { Name = "BoardMoneyCounter", Position = new Vector2(699, -62) };
    private readonly Node m_Left = new() { Anchor = Anchors.TopLeft };
    private readonly Node m_Right = new() { Anchor = Anchors.TopRight };

    public LobbyHud()
    {
        Stretch = 0;
        m_Left.Add(new ProfileBadge { Position = new Vector2(86, -84) });
        m_Left.Add(m_Chips);
        m_Left.Add(m_Money);
        m_Right.Add(new RoundButton("ui/btn_round_blue", "icons/menu", PopupManager.Instance.Show<HamburgerPopup>)
        {
            Name = "MenuButton",
            Position = new Vector2(-60, -62),
        });
        Add(m_Left);
        Add(m_Right);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Left.Scale = m_Right.Scale = new Vector2(WindowShape.Grown);

    protected override void OnEnable()
    {
        m_Chips.Show(Wallet.Instance.ShownChips);
        m_Money.Show(UserManager.Instance.Information.HalvestraMoney);
        UserEvents.OnChipsChanged += FollowChips;
        UserEvents.OnHalvestraMoneyChanged += FollowMoney;
        Wallet.Instance.Shown += FollowChips;
        PopupEvents.OnRewardShown += Fly;
    }

    protected override void OnDisable()
    {
        UserEvents.OnChipsChanged -= FollowChips;
        UserEvents.OnHalvestraMoneyChanged -= FollowMoney;
        PopupEvents.OnRewardShown -= Fly;
        if (Wallet.HasInstance) Wallet.Instance.Shown -= FollowChips;
    }

    private void FollowChips(long chips, bool decreased) => FollowChips();
    private void FollowChips() => m_Chips.Follow(Wallet.Instance.ShownChips);
    private void FollowMoney(long money, bool decreased) => m_Money.Follow(money);

    /// <summary>The counter grows when the first one arrives; the wallet knew before any of them flew.</summary>
    private void Fly(Reward reward)
    {
        var (counter, picture) = reward.Type == RewardType.Chips ? (m_Chips, "icons/chips") : (m_Money, "icons/board_money");
        FlyingReward.Throw(
            this, picture, 110, Vector2.Zero, ToLocal(counter.Icon.WorldPosition), Math.Min(reward.Amount, MOST_FLYING), _ => reward.Held?.Dispose());
    }
}
