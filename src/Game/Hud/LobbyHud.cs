using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud;

/// <summary>Along the upper edge of the lobby: who the player is, what he owns, and the menu. Rewards fly to what they belong to.</summary>
public sealed class LobbyHud : Node
{
    private const float SECONDS_OF_SHADE = 0.6f;

    private static readonly string[] m_ChipPictures = ["chips/chip_05_20k", "chips/chip_04_5k", "chips/chip_03_1k", "chips/chip_06_100k"];
    private static readonly string[] m_MoneyPictures = ["icons/board_money"];

    private readonly CurrencyCounter m_Chips = new PopupChipCounter { Name = "ChipCounter", Position = new Vector2(361, -62) };
    private readonly CurrencyCounter m_Money = new("icons/board_money", 250) { Name = "BoardMoneyCounter", Position = new Vector2(699, -62) };
    private readonly Node m_Left = new() { Anchor = Anchors.TopLeft };
    private readonly Node m_Right = new() { Anchor = Anchors.TopRight };
    private Routine? m_PuttingBack;

    /// <param name="places">Of these it takes what stands in the upper corners.</param>
    public LobbyHud(IEnumerable<BaseHUDButton> places)
    {
        Stretch = 0;
        m_Left.Add(new ProfileHUDButton { Position = new Vector2(86, -84) });
        m_Left.Add(m_Chips);
        m_Left.Add(m_Money);
        m_Right.Add(new RoundButton("ui/btn_round_blue", "icons/menu", PopupManager.Instance.Show<HamburgerPopup>)
        {
            Name = "MenuButton",
            Position = new Vector2(-60, -62),
        });
        foreach (var place in places)
        {
            if (!HudSpot.InLobby.TryGetValue(place.Place, out var spot) || spot.Anchor.Y < 1) continue;
            place.Position = spot.Near;
            (spot.Anchor == Anchors.TopLeft ? m_Left : m_Right).Add(place);
        }
        Add(m_Left);
        Add(m_Right);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => m_Left.Scale = m_Right.Scale = new Vector2(WindowShape.Grown);

    protected override void OnEnable()
    {
        m_Money.Show(UserManager.Instance.Information.HalvestraMoney);
        UserEvents.OnHalvestraMoneyChanged += m_Money.Follow;
        PopupEvents.OnRewardShown += Receive;
        PopupEvents.OnPopupOpened += Lift;
        PopupEvents.OnCurrentOpenPopupUpdated += PutBack;
    }

    protected override void OnDisable()
    {
        UserEvents.OnHalvestraMoneyChanged -= m_Money.Follow;
        PopupEvents.OnRewardShown -= Receive;
        PopupEvents.OnPopupOpened -= Lift;
        PopupEvents.OnCurrentOpenPopupUpdated -= PutBack;
    }

    /// <summary>The counter grows when the first piece lands; the wallet knew before any of them flew.</summary>
    private void Receive(Reward reward)
    {
        var (counter, pictures) = reward.Type == RewardType.Chips ? (m_Chips, m_ChipPictures) : (m_Money, m_MoneyPictures);
        m_PuttingBack?.Stop();
        counter.IsLifted = counter.IsGlowing = true;
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_REWARD);
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_FLY);
        Add(new RewardFlight(pictures, reward.From, counter.Icon, reward.Held, isLast =>
        {
            counter.Catch();
            if (!isLast) return;
            counter.IsGlowing = false;
            PutBack(PopupManager.Instance.Top);
        }));
    }

    private void Lift(BasePopup popup)
    {
        // Some hold back what they are about to give.
        m_Chips.Follow(Wallet.Instance.ShownChips);
        if (!popup.ShowsPurse) return;
        m_PuttingBack?.Stop();
        m_Chips.IsLifted = true;
    }

    private void PutBack(BasePopup? top)
    {
        if (top is { ShowsPurse: true }) return;
        m_PuttingBack?.Stop();
        m_PuttingBack = Run(PutBackAfterShade());
    }

    private IEnumerator PutBackAfterShade()
    {
        yield return new Seconds(SECONDS_OF_SHADE);
        m_Chips.IsLifted = m_Money.IsLifted = false;
    }
}
