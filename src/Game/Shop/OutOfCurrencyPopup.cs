using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.FreeBonus;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Shop;

/// <summary>Something that costs more than the player has.</summary>
/// <param name="Needed">The whole price.</param>
public sealed record OutOfCurrency(ShopProductCurrencyType Type, long Needed) : IPopupArguments<OutOfCurrencyPopup>
{
    /// <summary>Whether the player needs the chips to sit down at a table.</summary>
    public bool IsBuyIn { get; init; }

    /// <summary>Whether a player who is nearly broke is shown when the house helps them again, instead of being offered packs.</summary>
    public bool CanWait { get; init; }

    /// <summary>
    /// Returns false when the player can't get what they want any more, such as a seat that was held for a while. The popup then closes;
    /// the caller tells the player why.
    /// </summary>
    public Func<bool> IsWanted { get; init; } = static () => true;

    /// <summary>The text and the action of a button with which the player can go on without buying anything. Null for none.</summary>
    public (Text Text, Action Do)? Instead { get; init; }

    /// <summary>How much the player lacks; 0 or less if they have enough.</summary>
    public long Missing => Needed - (Type == ShopProductCurrencyType.HalvestraMoney ? UserManager.Instance.Information.HalvestraMoney : Wallet.Instance.Chips);
}

/// <summary>
/// The merchant offers one or two packs to a player who lacks chips or board money. When one is bought, the popup closes, and the player is
/// back at what they wanted to do.
/// </summary>
public sealed class OutOfCurrencyPopup : BasePopup<OutOfCurrency>
{
    private const float SIDE = 360;
    private const float UNTIL_PACKS = 1, BETWEEN_PACKS = 0.5f;

    private static readonly Vector2 m_ButtonSize = new(460, 104);

    private Node m_Packs = new();
    private MerchantTray? m_Tray;
    private Node? m_Title;
    private Label? m_Missing;

    /// <summary>Whether the player can get enough for free elsewhere.</summary>
    private bool m_IsEnoughFree;

    /// <summary>Whether the button for free chips leads to those of the house.</summary>
    private bool m_IsHouseOpen;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.86f;
    public override bool ShowsPurse => true;
    public override bool ShowsBoardMoney => Arguments.Type == ShopProductCurrencyType.HalvestraMoney;
    public override RewardType Lacks => ShowsBoardMoney ? RewardType.HalvestraMoney : RewardType.Chips;

    protected override IEnumerable<IEvent> Follows => [ShopEvents.OnOffersChanged, ShopEvents.OnPurseChanged];

    /// <summary>The arrival of goods, even if they were paid for earlier.</summary>
    protected override IEvent ClosesWith => ShopEvents.OnTransactionCompleted;

    /// <summary>Opens the shop on Escape. The cross only closes the popup.</summary>
    public override bool Dismiss()
    {
        OpenShopPopup();
        return true;
    }

    protected override Node Build()
    {
        m_IsHouseOpen = IsHouseOpen;
        // With free chips from elsewhere, the player might have too many to be helped by the house.
        var handout = ShowsBoardMoney ? FreeBonusManager.Instance.HandoutOf(FreeBonusChannel.HalvestraMoney)
            : m_IsHouseOpen ? ShopManager.Instance.House?.Handout
            : Handout.Best;
        m_IsEnoughFree = handout?.Amount >= Arguments.Missing;
        m_Packs = new Node();
        m_Tray = new MerchantTray();
        m_Tray.Add(m_Packs);
        Fill();
        // The counter of board money leaves less room beside it.
        var (width, type) = ShowsBoardMoney ? (860, 54) : (1000, 64);
        var scene = new Node
        {
            Content =
            {
                new Image("fx/glow", 1500) { Y = 60, Light = true, Tint = "#FFB84A", Alpha = 0.35f },
                (m_Title = new Label(Text.Key(ShowsBoardMoney ? "NOT_ENOUGH_HMONEY_TITLE" : "NOT_ENOUGH_CHIPS_TITLE"), TextLook.Title, type)
                {
                    Y = 470,
                    MaxWidth = width,
                }),
                (m_Missing = new Label(Subtitle, TextLook.Light, 34)
                {
                    Name = "MissingAmount",
                    Y = 400,
                    MaxWidth = width,
                }),
                m_Tray,
                new Button("ui/btn_naked", Text.Key("SEE_THE_WHOLE_CART"), OpenShopPopup, 34)
                { Name = "WholeCartButton", Size = m_ButtonSize, Position = new Vector2(Arguments.Instead is null ? 0 : -250, -422) },
                new CloseButton(Hide) { Position = new Vector2(826, 394) },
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
        // What is free is offered above the packs, beside the merchant's hat, but highlighted only if it is enough.
        if (handout?.Button(m_IsEnoughFree ? "ui/btn_orange" : "ui/btn_green", Hide) is { } free)
        {
            (free.IsArmed, free.Size, free.Position) = (m_IsEnoughFree, new Vector2(420, 88), new Vector2(360, 318));
            scene.Add(free);
        }
        return new Stand(1780) { HasStampCard = true, Content = { scene } };
    }

    /// <summary>
    /// Places the texts beside the counters, so that the player can compare. In very tall windows, the counters are far above, so the texts are
    /// in the middle.
    /// </summary>
    protected override void Arrange()
    {
        var x = WindowShape.HasTwoRows ? 0 : ShowsBoardMoney ? 330 : 60;
        m_Title?.X = x;
        m_Missing?.X = x;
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
        Hear(TimeEvents.OnSecondPassed, FollowTime);
        Hear(HUDEvents.OnChipsHUDButtonClicked, () => OpenShopPopup(ShopProductCurrencyType.Chips));
        Hear(HUDEvents.OnHalvestraMoneyHUDButtonClicked, () => OpenShopPopup(ShopProductCurrencyType.HalvestraMoney));
    }

    /// <summary>
    /// Closes the popup when the player can't get what they wanted any more. Redraws it when the house can help them, or can't any more.
    /// Updates what the player lacks, since the counter beside it may have changed.
    /// </summary>
    private void FollowTime()
    {
        if (!Arguments.IsWanted()) Hide();
        else if (m_IsHouseOpen != IsHouseOpen) Redraw();
        // After a purchase, the player lacks nothing, and the popup is about to close.
        else if (Arguments.Missing > 0) m_Missing?.Text = Subtitle;
    }

    private static void ComeDown(Node line, float delay)
    {
        var rest = line.Y;
        (line.Y, line.Alpha) = (rest + 100, 0);
        line.TweenY(rest, 0.5f, Ease.OutExpo).Delay(delay);
        line.TweenAlpha(1, 0.2f).Delay(delay + 0.15f);
    }

    private bool IsHouseOpen => !ShowsBoardMoney && ShopManager.Instance.House is { IsBailoutOpen: true };

    /// <summary>
    /// Says how much the player lacks by the counter beside it, which may leave out winnings that are still to be presented.
    /// </summary>
    private Text Subtitle => Text.Key(
        ShowsBoardMoney ? "NOT_ENOUGH_HMONEY_NEED_ANOTHER_X"
        : Arguments.IsBuyIn ? "NOT_ENOUGH_CHIPS_NEED_ANOTHER_X"
        : "NOT_ENOUGH_CHIPS_NEED_ANOTHER_X_DO_ACTION",
        ("VALUE", Amounts.Written(Arguments.Needed - (ShowsBoardMoney ? Wallet.Instance.ShownBoardMoney : Wallet.Instance.ShownChips))));

    /// <summary>Puts the packs on the tray.</summary>
    private void Fill()
    {
        var packs = OutOfCurrencyItem.PacksFor(Arguments.Type, Arguments.Missing);
        // Of the packs that the player can afford, highlight an offer or, if there is none, the first pack. If free chips are enough,
        // highlight none.
        ShopProduct[] payable = !m_IsEnoughFree ? [.. packs.Where(ShopManager.Instance.CanPay)] : [];
        var next = Array.Find(payable, static pack => ShopManager.Instance.Offers.ContainsKey(pack.PackageId)) ?? payable.FirstOrDefault();
        foreach (var (i, pack) in packs.Index())
            m_Packs.Add(new OutOfCurrencyItem(pack, Arguments.Missing, i == 0, pack == next, () => Buy(pack))
            {
                Position = new Vector2(packs.Count == 1 ? 0 : i == 0 ? -SIDE : SIDE, -100),
            });
    }

    private void Buy(ShopProduct pack) => _ = ShopManager.Instance.PurchaseProduct(pack, $"OutOfCurrencyPopup{Arguments.Type}");

    private void OpenShopPopup() => OpenShopPopup(Arguments.Type);

    private void OpenShopPopup(ShopProductCurrencyType tab)
    {
        Hide();
        PopupManager.Instance.Show(new ShopVisit(tab));
    }

    private void DoInstead(Action instead)
    {
        Hide();
        instead();
    }
}
