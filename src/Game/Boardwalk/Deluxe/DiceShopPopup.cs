using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.Game.Shop.Stamps;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Deluxe;

public sealed record DiceOffer(ItemData Die) : IPopupArguments<DiceShopPopup>
{
    /// <summary>The packs for sale, with the board's terms for each.</summary>
    public IReadOnlyList<(ShopProduct Pack, BoardwalkPaidRollShopItemData Terms)> Packs => PacksOf(Die.ItemId);

    /// <summary>
    /// The item number of the dice that the stall shows first: those with a reduced price, or else the cheapest. Null if this player can't
    /// buy any dice.
    /// </summary>
    public static int? First => DiceSale.Pack is { } pack && DeluxeDice.In(pack) is { } cheaper && IsOpenFor((int)cheaper.Value) ? (int)cheaper.Value
        : Sold.Select(static kind => (int?)kind.Die).FirstOrDefault();

    /// <summary>The kinds of dice that this player can buy.</summary>
    public static IEnumerable<(int Die, string Look)> Sold => DeluxeDice.Kinds.Where(static kind => IsOpenFor(kind.Die));

    /// <summary>Whether this player can buy dice of a kind.</summary>
    public static bool IsOpenFor(int die) => PaidRollIntroduction.IsFarEnough && !ShopManager.Instance.PaymentBlocked && PacksOf(die).Count > 0;

    /// <summary>Says from which level on players can buy deluxe dice.</summary>
    public static Text Lock =>
        Text.Key("PAID_ROLL_LOCKED_INFORMATION_TEXT", ("LEVEL", PaidRollIntroduction.RequiredLevel.ToString(CultureInfo.InvariantCulture)));

    /// <summary>
    /// Opens the merchant's stall. If this player can't buy the dice, says where else there are some. Those of limited time are nowhere else.
    /// </summary>
    /// <param name="refused">Called when the player has read that.</param>
    public static async Task Open(int die, Action? refused = null)
    {
        // If the merchant was away when the game started, his packs aren't known yet.
        if (PaidRollIntroduction.IsFarEnough && !ShopManager.Instance.PaymentBlocked && !await ShopManager.Instance.Call(static () => true)) return;
        if (IsOpenFor(die) && ItemManager.Instance.GetItemData(die) is { } item) PopupManager.Instance.Show(new DiceOffer(item));
        else PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("DELUXE_ROLL_UNAVAILABLE_MESSAGE_TITLE"),
            Message = Text.Key(ItemManager.Instance.GetItemData(die) is { IsLimited: true }
                ? "PAID_DICE_ROLL_FAILED_NOT_ENOUGH_TEXT" : "DELUXE_ROLL_UNAVAILABLE_MESSAGE"),
            CloseAction = refused,
        });
    }

    internal static IReadOnlyList<(ShopProduct Pack, BoardwalkPaidRollShopItemData Terms)> PacksOf(int die) =>
    [
        .. (BoardwalkManager.Instance.BoardwalkData?.PaidRollShop ?? [])
            .Where(static terms => terms.IsActiveAt(TimeManager.Instance.GetLongServerTimeSeconds()))
            .Select(static terms => (Pack: ShopManager.Instance.GetProductByPackageId(terms.PackageId), Terms: terms))
            .Where(offer => offer.Pack is { } pack && DeluxeDice.In(pack)?.Value == die)
            .Select(static offer => (DiceSale.InPlaceOf(offer.Pack!), offer.Terms)),
    ];
}

/// <summary>The merchant's stall: dice on the counter, under an awning.</summary>
public sealed class DiceShopPopup : BasePopup<DiceOffer>
{
    private const float BETWEEN = 376;

    /// <summary>The number of packs that fit beside each other.</summary>
    private const int ROOM = 3;

    /// <summary>The distance between two rows of packs, and how far below the place of a single row they lie.</summary>
    private const float BETWEEN_ROWS = 500, ROWS_Y = -46;

    /// <summary>
    /// The distance of the stamp card from the window's corner. The corner is left free, since the board shows the player's dice there.
    /// </summary>
    private const float BESIDE_DICE = 480;

    /// <summary>The room for the buttons of all kinds of dice, without the gaps between them. The stamp card follows.</summary>
    private const float DRAWERS = 700;

    /// <summary>The least width at which such a button has room for an icon beside the name.</summary>
    private const float LEAST_WITH_ICON = 220;

    /// <summary>The item number of the dice that the player has bought last since the stall opened; 0 for none.</summary>
    private int m_Bought;
    private Node m_CardInCorner = new(), m_CardBelow = new();

    protected override IEnumerable<IEvent> Follows => [ShopEvents.OnPurseChanged];

    /// <summary>Closes the stall. A player who has bought dice gets to the board, which is ready for a roll with them.</summary>
    public override bool Dismiss()
    {
        var bought = m_Bought;
        if (!base.Dismiss()) return false;
        if (bought > 0) BoardwalkPopup.Open(bought);
        return true;
    }

    protected override Node Build()
    {
        var stall = new Node
        {
            Y = -20,
            Content =
            {
                new Frame("ui/frame_popup") { Size = new Vector2(1240, 760), Y = -26 },
                new Label(Text.Key("DICE_SHOP_NOTE"), TextLook.Faint, 28) { Y = 216, MaxWidth = 1120 },
            },
        };
        var packs = Arguments.Packs;
        // If the server sells more packs than there is room for, all are smaller. Many packs lie in two rows.
        var rows = packs.Count > 2 * ROOM ? 2 : 1;
        var inRow = Math.Max(1, (packs.Count + rows - 1) / rows);
        var counter = new Node { Scale = new Vector2(Math.Min(1f / rows, (float)ROOM / inRow)), Y = rows > 1 ? ROWS_Y : 0 };
        stall.Add(counter);
        for (var i = 0; i < packs.Count; i++)
        {
            var (pack, terms) = packs[i];
            var isPopular = packs.Count > 2 && i == 1;
            var pile = new DicePack(Arguments.Die, pack, terms, i, isPopular, () => Buy(pack))
            {
                Position = new Vector2((i % inRow - (inRow - 1) / 2f) * BETWEEN, (isPopular ? -62 : -60) + ((rows - 1) / 2f - i / inRow) * BETWEEN_ROWS),
            };
            counter.Add(pile);
            if (IsRedrawn) continue;
            pile.Scale = Vector2.Zero;
            pile.TweenScale(1, 0.33f, Ease.OutBack).Delay(0.25f + 0.1f * i);
        }
        stall.Add(new Image("board/awning") { Y = 322 });
        stall.Add(new Frame("ui/title_sign")
        {
            Size = new Vector2(740, 96),
            Y = 372,
            Content = { new Label(Text.Key(Arguments.Die.LanguageKeyName), TextLook.Title, 44) { Y = 2, MaxWidth = 490 } },
        });
        stall.Add(new CloseButton(() => Dismiss()) { Position = new Vector2(600, 344) });
        stall.Add(Drawers());
        stall.Add(ShopLooks.NoteOnPrices(Text.Key("PLAY_MONEY_TO_SPEND", ("AMOUNT", ShopManager.Instance.WrittenPurse)), TextLook.Faint, 22, -366));
        // The balloon of this button covers everything else.
        var help = DeluxeDice.Help(94, leansLeft: false);
        help.Position = new Vector2(-600, 344);
        stall.Add(help);
        stall.Add(m_CardBelow = new StampCardHUDButton { Position = new Vector2(478, -452) });
        return new Stand(1320) { Content = { (m_CardInCorner = new StampCardCorner(BESIDE_DICE, isByStand: true)), stall } };
    }

    /// <summary>In tall windows, the board's buttons take the whole lower edge, so the stamp card hangs below the counter.</summary>
    protected override void Arrange()
    {
        base.Arrange();
        (m_CardInCorner.Active, m_CardBelow.Active) = (!WindowShape.IsTall, WindowShape.IsTall);
    }

    /// <summary>
    /// Creates buttons for all kinds of dice that are sold, if there are several. They are below the counter's left side, since the stamp
    /// card hangs on the right.
    /// </summary>
    private Row Drawers()
    {
        var drawers = new Row { Pivot = Anchors.Left, Position = new Vector2(-600, -452), Spacing = 18 };
        var kinds = DiceOffer.Sold.ToArray();
        var width = Math.Min(240, DRAWERS / kinds.Length);
        foreach (var (die, look) in kinds.Length > 1 ? kinds : [])
            drawers.Add(
                new Button(die == Arguments.Die.ItemId ? "ui/btn_orange" : "ui/btn_blue", DeluxeDice.NameOf(die), () => Turn(die), 30)
                {
                    Name = $"Drawer_{look}",
                    IsSilent = die == Arguments.Die.ItemId,
                    Icon = width < LEAST_WITH_ICON ? null : $"dice/{look}",
                    Size = new Vector2(width, 80),
                });
        return drawers;
    }

    private Task Turn(int die) => die == Arguments.Die.ItemId ? Task.CompletedTask : DiceOffer.Open(die);

    protected override void OnShown()
    {
        Hear(GameEventsEvents.OnGameEventUpdated, Refresh);
        Hear(TimeEvents.OnSecondPassed, CloseAfterSeason);
    }

    protected override void OnHidden() => m_Bought = 0;

    /// <summary>Closes the stall as soon as its dice of limited time aren't sold any more.</summary>
    private void CloseAfterSeason()
    {
        if (Arguments.Packs.Count == 0) Dismiss();
    }

    /// <summary>Shows the new prices when a sale begins or ends.</summary>
    private void Refresh(GameEvent changed)
    {
        if (changed.Kind == GameEventKinds.DICE_SALE) Redraw();
    }

    private async void Buy(ShopProduct pack)
    {
        var die = Arguments.Die.ItemId;
        if (await ShopManager.Instance.PurchaseProduct(pack, nameof(DiceShopPopup)) && IsOpen) m_Bought = die;
    }
}
