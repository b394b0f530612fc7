using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Shop;

/// <summary>Something that costs more than the player has.</summary>
/// <param name="Needed">The whole price.</param>
public sealed record OutOfCurrency(ShopProductCurrencyType Type, long Needed) : IPopupArguments<OutOfCurrencyPopup>
{
    /// <summary>The player is about to sit down.</summary>
    public bool IsBuyIn { get; init; }

    /// <summary>
    /// False once what the player wants can't be had any more, as a seat that was kept for a while. Who had offered it tells him.
    /// </summary>
    public Func<bool> IsWanted { get; init; } = static () => true;

    /// <summary>What the player can do without buying anything.</summary>
    public (Text Text, Action Do)? Instead { get; init; }

    /// <summary>0 or less when the player has enough.</summary>
    public long Missing => Needed - (Type == ShopProductCurrencyType.HalvestraMoney ? UserManager.Instance.Information.HalvestraMoney : Wallet.Instance.Chips);
}

/// <summary>
/// The merchant comes over with two packs that would do. What the player was about lies under it, and is there again when he has bought
/// one.
/// </summary>
public sealed class OutOfCurrencyPopup : BasePopup<OutOfCurrency>
{
    private const float SIDE = 360;
    private const float UNTIL_PACKS = 1, BETWEEN_PACKS = 0.5f;

    private static readonly Vector2 m_ButtonSize = new(460, 104);

    private Node m_Packs = new();
    private MerchantTray? m_Tray;
    private Node? m_Title, m_Missing;

    /// <summary>Whether the player can have enough elsewhere for nothing.</summary>
    private bool m_IsEnoughFree;

    public override bool AnimateMenu => false;
    public override float Dims => 0.86f;
    public override bool ShowsPurse => true;
    public override bool ShowsBoardMoney => Arguments.Type == ShopProductCurrencyType.HalvestraMoney;
    public override RewardType Lacks => ShowsBoardMoney ? RewardType.HalvestraMoney : RewardType.Chips;

    /// <summary>Who thinks better of it sees what else there is. The cross leads back.</summary>
    public override bool Dismiss()
    {
        OpenShopPopup();
        return true;
    }

    protected override Node Build()
    {
        var handout = ShowsBoardMoney ? null : Handout.Best;
        m_IsEnoughFree = handout?.Chips >= Arguments.Missing;
        m_Packs = new Node();
        m_Tray = new MerchantTray();
        m_Tray.Add(m_Packs);
        Fill();
        // Beside the counter that he compares it with, and under both of them.
        var (title, missing, type) = ShowsBoardMoney ? (new Vector2(0, 402), new Vector2(0, 350), 54) : (new Vector2(60, 470), new Vector2(60, 400), 64);
        var scene = new Node
        {
            Content =
            {
                new Image("fx/glow", 1500) { Y = 60, Light = true, Tint = "#FFB84A", Alpha = 0.35f },
                (m_Title = new Label(Text.Key(ShowsBoardMoney ? "NOT_ENOUGH_HMONEY_TITLE" : "NOT_ENOUGH_CHIPS_TITLE"), TextLook.Title, type)
                {
                    Position = title,
                    MaxWidth = 1000,
                }),
                (m_Missing = new Label(Text.Key(Subtitle, ("VALUE", Amounts.Written(Arguments.Missing))), TextLook.Light, 34)
                {
                    Name = "MissingAmount",
                    Position = missing,
                    MaxWidth = 1000,
                }),
                m_Tray,
                new Button("ui/btn_naked", Text.Key("SEE_THE_WHOLE_CART"), OpenShopPopup, 34)
                { Name = "WholeCartButton", Size = m_ButtonSize, Position = new Vector2(Arguments.Instead is null ? 0 : -250, -422) },
                new RoundButton("ui/btn_round_red", "icons/close", Hide, 112) { Name = "CloseButton", Position = new Vector2(826, 394) },
                ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_TO_SPEND", ("AMOUNT", ShopManager.Instance.WrittenPurse)), TextLook.Soft, 24, -506, 1100),
            },
        };
        if (Arguments.Instead is { } instead)
            scene.Add(new Button("ui/btn_green", instead.Text, () => DoInstead(instead.Do), 34)
            {
                Name = "InsteadButton",
                Size = m_ButtonSize,
                Position = new Vector2(250, -422),
            });
        // What costs nothing is named before what does, but stands out only if it helps.
        if (handout?.Button(m_IsEnoughFree ? "ui/btn_orange" : "ui/btn_green", Hide) is { } free)
        {
            (free.IsArmed, free.Size, free.Position) = (m_IsEnoughFree, new Vector2(420, 88), new Vector2(60, 326));
            scene.Add(free);
        }
        return new Stand(1780) { HasStampCard = true, Content = { scene } };
    }

    protected override void OnAppeared()
    {
        m_Tray!.ComeUp();
        ComeDown(m_Title!, 0);
        ComeDown(m_Missing!, 0.5f);
        foreach (var (i, pack) in m_Packs.Children.Index())
        {
            var delay = UNTIL_PACKS + BETWEEN_PACKS * i;
            (pack.Scale, pack.Alpha) = (new Vector2(0.5f), 0);
            pack.TweenScale(1, 0.5f, Ease.OutBack).Delay(delay);
            pack.TweenAlpha(1, 0.2f).Delay(delay + 0.1f);
        }
    }

    protected override void OnShown()
    {
        Hear(TimeEvents.OnSecondPassed, CloseInTime);
        Hear(ShopEvents.OnOffersChanged, Fill);
        Hear(ShopEvents.OnPurseChanged, Fill);
        Hear(HUDEvents.OnChipsHUDButtonClicked, OpenShopPopup);
        Hear(HUDEvents.OnHalvestraMoneyHUDButtonClicked, OpenShopPopup);
    }

    /// <summary>Nobody pays for what has gone meanwhile.</summary>
    private void CloseInTime()
    {
        if (Arguments.IsWanted()) return;
        PopupManager.Instance.Hide<BillPopup>();
        Hide();
    }

    private static void ComeDown(Node line, float delay)
    {
        var rest = line.Y;
        (line.Y, line.Alpha) = (rest + 100, 0);
        line.TweenY(rest, 0.5f, Ease.OutExpo).Delay(delay);
        line.TweenAlpha(1, 0.2f).Delay(delay + 0.15f);
    }

    private string Subtitle => ShowsBoardMoney ? "NOT_ENOUGH_HMONEY_NEED_ANOTHER_X"
        : Arguments.IsBuyIn ? "NOT_ENOUGH_CHIPS_NEED_ANOTHER_X"
        : "NOT_ENOUGH_CHIPS_NEED_ANOTHER_X_DO_ACTION";

    /// <summary>An offer may come while the player thinks it over, and another pack lies in its place when it is over.</summary>
    private void Fill()
    {
        m_Packs.Clear();
        var packs = OutOfCurrencyItem.PacksFor(Arguments.Type, Arguments.Missing);
        // An offer asks to be pressed, else the first pack, unless there is enough for nothing.
        ShopProduct[] payable = !m_IsEnoughFree ? [.. packs.Where(ShopManager.Instance.CanPay)] : [];
        var next = Array.Find(payable, static pack => ShopManager.Instance.Offers.ContainsKey(pack.PackageId)) ?? payable.FirstOrDefault();
        foreach (var (i, pack) in packs.Index())
            m_Packs.Add(new OutOfCurrencyItem(pack, Arguments.Missing, i == 0, pack == next, () => Buy(pack))
            {
                Position = new Vector2(packs.Count == 1 ? 0 : i == 0 ? -SIDE : SIDE, -100),
            });
    }

    private async void Buy(ShopProduct pack)
    {
        var need = Arguments;
        if (await ShopManager.Instance.PurchaseProduct(pack, $"OutOfCurrencyPopup{need.Type}") && IsOpen && Arguments == need) Hide();
    }

    private void OpenShopPopup()
    {
        var tab = Arguments.Type;
        Hide();
        PopupManager.Instance.Show(new ShopVisit(tab));
    }

    private void DoInstead(Action instead)
    {
        Hide();
        instead();
    }
}
