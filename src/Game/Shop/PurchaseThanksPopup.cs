using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Shop;

/// <summary>The goods that the merchant hands over. A counter only includes them after they have flown to it.</summary>
/// <param name="picture">The picture that the goods had in the shop, or null.</param>
public sealed class PurchaseThanks(IReadOnlyList<Prize> goods, string? picture = null) : IPopupArguments<PurchaseThanksPopup>
{
    public string? Picture => picture;

    /// <summary>Lets the counters include all goods, even those that haven't flown there.</summary>
    public void Release()
    {
        foreach (var reward in Goods) reward.Held?.Dispose();
    }

    /// <summary>The goods in the order in which they are handed over: first chips and board money, then the items, equal ones together.</summary>
    public IReadOnlyList<Reward> Goods { get; } =
    [
        .. goods.Where(static prize => prize.Type != Prize.ITEM)
            .Concat(goods.Where(static prize => prize.Type == Prize.ITEM).GroupBy(static item => item.Value)
                .Select(static equal => new Prize(Prize.ITEM, equal.Key, equal.Sum(static item => item.Amount))))
            .Select(static prize => Reward.Of(prize, default) with { From = new Vector2(0, -70) }),
    ];
}

public sealed class PurchaseThanksPopup : BasePopup<PurchaseThanks>
{
    private ThanksScene? m_Scene;
    private bool m_ShowsBoardMoney;

    public override PopupKind Kind => PopupKind.Scene;
    public override bool CloseOnSceneSwitch => false;
    public override float Dims => 0.8f;
    public override bool ShowsPurse => true;
    public override bool ShowsBoardMoney => m_ShowsBoardMoney;
    protected override bool ShowsOneByOne => true;

    public override bool Dismiss()
    {
        m_Scene?.GoOn();
        return true;
    }

    protected override Node Build()
    {
        // If the popup behind the scene shows the board money, its counter would otherwise come back over the title while the scene fades out.
        m_ShowsBoardMoney = PopupManager.Instance.TopInSight is { ShowsBoardMoney: true }
            || Arguments.Goods.Any(static reward => reward.Type == RewardType.HalvestraMoney);
        m_Scene = new ThanksScene(m_ShowsBoardMoney);
        return new Node { Stretch = 0, Content = { new Stand(1500) { Content = { m_Scene } }, new Blocker(0, m_Scene.GoOn) } };
    }

    protected override void OnAppeared()
    {
        SoundManager.Instance.PlaySound(SoundNames.WIN_METER);
        m_Scene!.Run(m_Scene.HandOver(Arguments, End));
    }

    private void End()
    {
        Hide();
        if (!m_Scene!.IsPressed) PopupManager.Instance.IgnoreLatePress();
    }

    protected override void OnHidden() => Arguments.Release();
}
