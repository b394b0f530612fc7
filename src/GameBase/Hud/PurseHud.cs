using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud;

/// <summary>
/// The counters in the upper left corner, which show the player's chips and board money. Rewards fly to their counter, or to another part
/// of the lobby where they are kept.
/// </summary>
public sealed class PurseHud : Node
{
    private const float SECONDS_OF_SHADE = 0.6f, HOP_SECONDS = 0.25f, FADE_SECONDS = 0.25f;

    /// <summary>The position of a tab, counted from its counter. The tab hangs out from behind the counter.</summary>
    private static readonly Vector2 m_Below = new(11, -42);

    private readonly PurseCounter m_Chips, m_Money;
    private readonly Node m_Free, m_Tabs;
    private readonly Node m_Corner;
    private Routine? m_PuttingBack;

    /// <summary>
    /// Whether the counters are hidden. They still appear while a popup that needs them is open, and when a reward flies to them.
    /// </summary>
    public bool IsClosed
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            m_Tabs.Active = !value;
            if (PopupManager.Instance.TopInSight is not { ShowsPurse: true } && !IsReceiving)
            {
                m_PuttingBack?.Stop();
                Lower();
            }
            Report();
        }
    }

    /// <summary>Whether something is flying to the counters, which stay visible meanwhile.</summary>
    private bool IsReceiving => Children.OfType<RewardFlight>().Any();

    /// <param name="hasTabs">Whether the features' tabs hang below the counters. In the lobby, <see cref="LobbyHud"/> adds them.</param>
    public PurseHud(PurseCounter chips, PurseCounter money, bool hasTabs = false)
    {
        Stretch = 0;
        (m_Chips, m_Money) = (chips, money);
        (m_Chips.Name, m_Money.Name) = ("ChipCounter", "BoardMoneyCounter");
        m_Free = TabBelow(chips, static feature => feature.UnderChips);
        (m_Free.Layer, m_Free.Active) = (UiLayers.Effects, false);
        m_Tabs = hasTabs ? TabsBelow(chips, money) : new Node();
        Add(m_Corner = new Node { Anchor = Anchors.TopLeft, Content = { m_Tabs, m_Free, chips, money } });
    }

    /// <summary>Creates the features' tabs. They are added before the counters, which cover their upper ends.</summary>
    public static Node TabsBelow(PurseCounter chips, PurseCounter money) =>
        new() { Content = { TabBelow(chips, static feature => feature.UnderChips), TabBelow(money, static feature => feature.UnderBoardMoney) } };

    protected override bool Arranges => true;
    protected override void Arrange() => m_Corner.Scale = new Vector2(WindowShape.Grown);

    protected override void OnEnable()
    {
        Hear(PopupEvents.OnRewardShown, Receive);
        Hear(PopupEvents.OnPopupOpened, Lift);
        Hear(PopupEvents.OnCurrentOpenPopupUpdated, PutBack);
        // A popup may already be open, for example if it stayed open while the table was loaded.
        if (PopupManager.Instance.TopInSight is { ShowsPurse: true } open) Show(open);
    }

    private static Node TabBelow(PurseCounter counter, Func<Feature, IEnumerable<Node>> tab) =>
        new() { Position = counter.Position + m_Below, Content = { Features.Bring(tab).ToArray() } };

    /// <summary>
    /// Lets a reward fly to its counter. The counter begins to rise when the first piece lands, although the wallet already has the new
    /// balance.
    /// </summary>
    private void Receive(Reward reward)
    {
        if (reward.Sound is null) SoundManager.Instance.PlaySound(SoundNames.CHIPS_REWARD);
        var counter = reward.Type == RewardType.Chips ? m_Chips : reward.Type == RewardType.HalvestraMoney ? m_Money : null;
        if ((counter?.Icon ?? reward.Type.Target?.Invoke()) is not { } target)
        {
            if (reward.Sound is { } sound) SoundManager.Instance.PlaySound(sound);
            reward.Held?.Dispose();
            return;
        }
        SoundManager.Instance.PlaySound(reward.Sound ?? SoundNames.CHIPS_FLY);
        m_PuttingBack?.Stop();
        if (IsClosed && counter is not null) counter.Active = counter.IsLifted = true;
        Report();
        counter?.Await();
        // The target may still be hopping because of the reward before.
        Tween.Complete((target, nameof(Hop)));
        var size = target.Scale;
        Add(new RewardFlight(reward.Type.Pictures, reward.Pieces, reward.From, target, reward.Held, isLast =>
        {
            if (counter is null) Hop(target, size);
            counter?.Catch(isLast);
            if (!isLast) return;
            if (!target.IsDestroyed) reward.Type.Landed?.Invoke(target);
            PutBack(PopupManager.Instance.TopInSight);
        }));
    }

    private static void Hop(Node target, Vector2 size)
    {
        if (target.IsDestroyed) return;
        target.Scale = 1.2f * size;
        target.TweenScale(size, HOP_SECONDS, Ease.OutBack).Id((target, nameof(Hop))).Replacing();
    }

    private void Lift(BasePopup popup)
    {
        // The popup may hold back a reward that it is about to present, so the counters are updated first.
        m_Chips.FollowWallet();
        m_Money.FollowWallet();
        if (IsAtOtherTable(popup)) return;
        if (popup.ShowsPurse) Show(popup);
        else if (IsReceiving) return;
        else if (popup.Dims > 0) Lower();
        else PutBack(popup);
    }

    /// <summary>Whether the popup belongs to a table that isn't on the screen, so that the player doesn't see the popup yet.</summary>
    private static bool IsAtOtherTable(BasePopup popup) => popup is { IsAtTable: true, IsOnScreen: false };

    private void PutBack(BasePopup? top)
    {
        if ((top is null || IsAtOtherTable(top) ? PopupManager.Instance.TopInSight : top) is { ShowsPurse: true } shown)
        {
            Show(shown);
            return;
        }
        m_PuttingBack?.Stop();
        m_PuttingBack = Run(PutBackAfterShade());
        MarkLack(null);
    }

    private void Show(BasePopup popup)
    {
        m_PuttingBack?.Stop();
        (m_Chips.IsLifted, m_Money.IsLifted) = (true, popup.ShowsBoardMoney);
        MarkLack(popup.Lacks);
        (m_Chips.Active, m_Money.Active, m_Free.Active) = (true, !IsClosed || popup.ShowsBoardMoney, popup.ShowsFreeChips);
        Report();
    }

    private void Lower()
    {
        m_Chips.IsLifted = m_Money.IsLifted = m_Free.Active = false;
        m_Chips.Active = m_Money.Active = !IsClosed;
        Report();
    }

    private void Report()
    {
        m_Chips.Alpha = m_Money.Alpha = 1;
        HUDEvents.OnPurseCovers.Raise(IsClosed && (m_Chips.Active || m_Money.Active));
    }

    private void MarkLack(RewardType? lack) => (m_Chips.IsTooLittle, m_Money.IsTooLittle) = (lack == RewardType.Chips, lack == RewardType.HalvestraMoney);

    private IEnumerator PutBackAfterShade()
    {
        yield return new Seconds(SECONDS_OF_SHADE);
        // After the last piece has landed, the counters are put back in any case.
        if (IsReceiving) yield break;
        if (IsClosed)
        {
            yield return new Until(() => !m_Chips.IsCounting && !m_Money.IsCounting);
            yield return new Seconds(FADE_SECONDS);
            for (var left = FADE_SECONDS; left > 0; left -= Stage.Current.Time.Delta)
            {
                m_Chips.Alpha = m_Money.Alpha = left / FADE_SECONDS;
                yield return null;
            }
        }
        Lower();
    }
}
