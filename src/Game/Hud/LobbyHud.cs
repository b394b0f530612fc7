using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud;

/// <summary>Along the upper edge of the lobby: who the player is, what he owns, and the menu. Rewards fly to what they belong to.</summary>
public sealed class LobbyHud : Node
{
    private const float SECONDS_OF_SHADE = 0.6f;

    private readonly PurseCounter m_Chips = new PopupChipCounter { Name = "ChipCounter", Position = new Vector2(361, -62) };
    private readonly PurseCounter m_Money = new PopupMoneyCounter { Name = "BoardMoneyCounter", Position = new Vector2(699, -62) };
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
        PopupEvents.OnRewardShown += Receive;
        PopupEvents.OnPopupOpened += Lift;
        PopupEvents.OnCurrentOpenPopupUpdated += PutBack;
    }

    protected override void OnDisable()
    {
        PopupEvents.OnRewardShown -= Receive;
        PopupEvents.OnPopupOpened -= Lift;
        PopupEvents.OnCurrentOpenPopupUpdated -= PutBack;
    }

    /// <summary>The counter grows when the first piece lands; the wallet knew before any of them flew.</summary>
    private void Receive(Reward reward)
    {
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_REWARD);
        var counter = reward.Type == RewardType.Chips ? m_Chips : reward.Type == RewardType.HalvestraMoney ? m_Money : null;
        if ((counter?.Icon ?? reward.Type.Target?.Invoke()) is not { } target)
        {
            reward.Held?.Dispose();
            return;
        }
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_FLY);
        m_PuttingBack?.Stop();
        counter?.Await();
        Add(new RewardFlight(reward.Type.Pictures, reward.Pieces, reward.From, target, reward.Held, isLast =>
        {
            counter?.Catch(isLast);
            if (isLast) PutBack(PopupManager.Instance.Top);
        }));
    }

    private void Lift(BasePopup popup)
    {
        // Some hold back what they are about to give.
        m_Chips.FollowWallet();
        m_Money.FollowWallet();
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
