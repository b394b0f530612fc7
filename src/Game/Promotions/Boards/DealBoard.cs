/*
 * Builds one hanging board for a bargain and moves it in and out of sight. The constructor chooses
 * between a wide and a narrow layout, then adds the price tag and either a sticker or the former
 * price. The owner sets the resting position, calls Drop to let the board fall to it, and is told
 * through one callback that the tag was pressed and through another that the board has gone. The
 * board leaves when the owner calls DrawUp or when its clock runs out, and the owner then removes
 * and destroys it.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Promotions.Boards;

/// <summary>A painted board on two ropes, with a price tag under it. The node's origin is where the ropes hang.</summary>
internal sealed class DealBoard : Node
{
    /// <summary>
    /// ABOVE is how far over its resting place the board starts and ends. READ_SECONDS is how long
    /// an ended board stays, so that the player can read why it goes.
    /// </summary>
    private const float ABOVE = 1100, DROP_SECONDS = 0.5f, SWING_SECONDS = 1.2f, READ_SECONDS = 1;

    private readonly PriceTag m_Tag;
    /// <summary>
    /// Called at the end of DrawUp. The board doesn't destroy itself, so whoever passes this has to
    /// do it.
    /// </summary>
    private readonly Action<DealBoard> m_Gone;

    /// <param name="isAlone">Whether there is only this board. It is then wide, and the merchant stands behind it.</param>
    /// <param name="gone">Called when the board has been pulled up out of sight.</param>
    public DealBoard(Bargain bargain, bool isAlone, Action<DealBoard> buy, RewardInfoTooltip balloon, Action<DealBoard> gone)
    {
        (Bargain, m_Gone) = (bargain, gone);
        // Bargain has to be set before this point, because both layouts and Info read it.
        var product = bargain.Product;
        m_Tag = new PriceTag(product.PriceString, () => buy(this)) { Name = $"BuyDeal{product.PackageId}", Scale = new Vector2(isAlone ? 1.5f : 1.26f) };
        // The layout also positions the tag, so it must run before the former price is placed
        // relative to it below. A narrow board has its tag at (0, -796) and the former price at
        // (164, -794); a wide one has them at (304, -962) and (500, -960).
        if (isAlone) AddWide(balloon);
        else AddNarrow(balloon);
        Add(m_Tag);
        if (bargain.Promotion is null)
        {
            // An offer says how much more the player gets, and not what it cost before.
            var seal = ShopLooks.Sticker(product, isAlone ? 140 : 108);
            seal.Position = isAlone ? new Vector2(-44, -382) : new Vector2(166, -200);
            Add(seal);
            return;
        }
        // Reached by promotions only, since the branch above returns.
        var former = ShopLooks.FormerPrice(product, TextLook.Light, 32);
        (former.Pivot, former.Position) = (Anchors.Left, m_Tag.Position + new Vector2(isAlone ? 196 : 164, 2));
        Add(former);
    }

    public Bargain Bargain { get; }

    /// <summary>Whether the price tag is highlighted, as the deal that the player should buy.</summary>
    public bool IsNext { set => m_Tag.Paint(value ? "shop/price_orange" : "shop/price_naked"); }

    /// <summary>
    /// Lets the board come down from above, and swing until it hangs still. It never hangs lower than at rest, where its price tag would
    /// cover the note below.
    /// </summary>
    public void Drop(float delay, float tilt)
    {
        // The current height is taken as the resting place, so the owner must set Y before calling
        // this. A board at 480 starts at 1580 and comes back to 480. OutCubic slows down without
        // overshooting, which keeps the board from sinking too low.
        var rest = Y;
        Y += ABOVE;
        this.TweenY(rest, DROP_SECONDS, Ease.OutCubic).Delay(delay);
        // Starts 2 further out on the side to which the board leans: a tilt of -0.8 starts at
        // -2.8, and 0 starts at 2.
        Rotation = tilt + (tilt < 0 ? -2 : 2);
        // The swing begins halfway through the fall. With a delay of 0.1 it starts at 0.35 seconds
        // and ends at 1.55, long after the board has arrived at 0.6.
        this.TweenRotation(tilt, SWING_SECONDS, Ease.OutElastic).Delay(delay + DROP_SECONDS / 2);
    }

    public void DrawUp(float delay = 0)
    {
        // Locks the tag at once and not after the delay, so a board that is about to leave can't
        // be bought any more.
        m_Tag.Interactable = false;
        // The target height is fixed now, from where the board hangs at the call, even if the
        // movement starts later. InBack dips a little before it rises.
        this.TweenY(Y + ABOVE, DROP_SECONDS, Ease.InBack).Delay(delay).OnComplete(() => m_Gone(this));
    }

    /// <summary>
    /// Called by the clock in either layout. The tag changes at once; the board rises a second
    /// later and is reported as gone after another half second.
    /// </summary>
    private void End()
    {
        m_Tag.Paint("shop/price_grey");
        m_Tag.Text = Text.Key("DEAL_ENDED");
        DrawUp(READ_SECONDS);
    }

    /// <summary>
    /// Only a promotion has a description of its own for the balloon; an offer passes an empty
    /// string.
    /// </summary>
    private Node Info(RewardInfoTooltip balloon, float size, float x, float y)
    {
        var info = new Node { Position = new Vector2(x, y) };
        info.Add(new RoundButton(
            "ui/btn_round_blue", "icons/info", () => balloon.Explain(Bargain.Product, info, words: Bargain.Promotion?.Sign.Description ?? ""), size)
        { Name = "DealInfo" });
        return info;
    }

    private void AddNarrow(RewardInfoTooltip balloon)
    {
        // A single item gets its icon and a large amount, and the amount is that of the product,
        // not of the item. No items, or several, go to the general row.
        Node goods = Bargain.Product.Contents.Count == 1
            ? new Row
            {
                Spacing = 16,
                Content =
                {
                    BoardParts.Icon(Bargain.Product.Contents[0], 58),
                    new Label(Amounts.Written(Bargain.Product.ProductAmount), ShopLooks.Gilt, 46),
                },
            }
            : BoardParts.Goods(Bargain.Product, 52, 32, 420);
        goods.Y = -222;
        var words = ShopLooks.Words(Bargain.Words, TextLook.Read, 22, 400, 46);
        words.Y = -168;
        Add(BoardParts.Rope(-170, 0, 140));
        Add(BoardParts.Rope(170, 0, 140));
        Add(new Frame("ui/frame_board")
        {
            Size = new Vector2(472, 604),
            Y = -426,
            Content =
            {
                new Image(DownloadManager.DrawingOf(Bargain.Picture, Bargain.Product.Picture)) { Size = new Vector2(424, 360), Y = 96 },
                new DealClock(Bargain.EndsAt, 26, End) { Y = 246 },
                Info(balloon, 64, 178, -50),
                new Label(Bargain.Title, TextLook.DarkBold, 38) { Y = -128, MaxWidth = 400 },
                words,
                goods,
            },
        });
        Add(BoardParts.Hook(-170, -126));
        Add(BoardParts.Hook(170, -126));
        // The frame's lower edge is at -426 - 604 / 2 = -728, so the tag hangs 68 below it. Change
        // the frame's size or position and this must follow.
        m_Tag.Y = -796;
    }

    /// <summary>Shows a single item in large letters, or several in a row.</summary>
    private Node Goods()
    {
        // The pattern matches exactly one item, so an empty product also takes the row. Both
        // results are centred at 304, in line with the title and the words of the wide board.
        if (Bargain.Product.Contents is not [var only])
            return new Node { Position = new Vector2(304, 0), Content = { BoardParts.Goods(Bargain.Product, 84, 44, 560) } };
        return new Node
        {
            X = 304,
            Content =
            {
                new Label(Amounts.Written(Bargain.Product.ProductAmount), TextLook.Hero, 92) { Y = 22, MaxWidth = 540 },
                new Label(Reward.Preview(only).Type.Name, TextLook.Faint, 30) { Y = -62, MaxWidth = 540 },
            },
        };
    }

    private void AddWide(RewardInfoTooltip balloon)
    {
        var merchant = new Mascot("merchant", new Vector2(300, 420)) { Y = -262, Scale = new Vector2(0.6f), With = { new GivesWay("merchant") } };
        merchant.Play("welcome");
        // The front part is added to the board as a separate child, after the frame, so that the
        // merchant is partly behind the board and partly before it. It therefore gets the same
        // component as the merchant.
        merchant.Front.AddComponent(new GivesWay("merchant"));
        // FROM_ABOVE lengthens the rope upwards only. It is added to the top and to the length, so
        // the lower end stays at 80 - 350 = -270, close to the hooks at -268.
        Add(BoardParts.Rope(-404, 80 + BoardParts.FROM_ABOVE, 350 + BoardParts.FROM_ABOVE));
        Add(BoardParts.Rope(404, 80 + BoardParts.FROM_ABOVE, 350 + BoardParts.FROM_ABOVE));
        Add(merchant);
        Add(new Frame("ui/frame_board")
        {
            Size = new Vector2(1240, 640),
            Y = -570,
            Content =
            {
                new Image(DownloadManager.DrawingOf(Bargain.Picture, Bargain.Product.Picture)) { Size = new Vector2(580, 490), X = -274 },
                new Label(Bargain.Title, TextLook.DarkBold, 52) { Position = new Vector2(304, 196), MaxWidth = 540 },
                new Label(Bargain.Words, TextLook.Read, 28) { Position = new Vector2(304, 134), MaxWidth = 540 },
                Goods(),
                new DealClock(Bargain.EndsAt, 30, End) { Position = new Vector2(304, -146) },
                Info(balloon, 76, -520, -200),
            },
        });
        Add(merchant.Front);
        Add(BoardParts.Hook(-404, -268));
        Add(BoardParts.Hook(404, -268));
        m_Tag.Position = new Vector2(304, -962);
    }
}
