using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Shop;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>A pile of dice with its price.</summary>
internal sealed class DicePack : Frame
{
    /// <summary>The place and size of each die in a small, a medium and a large pile.</summary>
    private static readonly (float X, float Y, float Size)[][] m_Piles =
    [
        [(-58, -22, 118), (58, -22, 118), (0, 34, 118)],
        [(-84, 34, 96), (0, 40, 100), (84, 34, 96), (-52, -26, 116), (52, -26, 116)],
        [(-96, 44, 84), (-32, 56, 88), (32, 56, 88), (96, 44, 84), (-78, -6, 104), (0, 0, 108), (78, -6, 104), (-42, -42, 116), (42, -42, 116)],
    ];

    /// <param name="terms">What the pack can win, and until when it is sold.</param>
    /// <param name="place">The pack's place on the counter, from 0, which decides the size of its pile.</param>
    public DicePack(ItemData die, ShopProduct pack, BoardwalkPaidRollShopItemData terms, int place, bool isPopular, Action buy)
        : base(isPopular ? "ui/frame_lit" : "ui/frame_sheet")
    {
        Size = new Vector2(352, isPopular ? 484 : 464);
        var pile = new Node();
        foreach (var (left, up, size) in m_Piles[Math.Min(place, m_Piles.Length - 1)])
            pile.Add(new Image(die.Drawing.Replace("items/die_", "dice/"), size) { Position = new Vector2(left, up) });
        Add(new Frame("ui/frame_felt")
        {
            Anchor = Anchors.Top,
            Size = new Vector2(320, 204),
            Y = -16,
            Content = { new Node { Stretch = 9, Clips = true,
                Content = { new Image("fx/rays", 460) { Light = true, Alpha = 0.4f, Tint = "#B8F7D0" } } }, pile },
        });
        Add(new Label(Text.Key("X_DICE", ("AMOUNT", $"{DeluxeDice.In(pack)?.Amount}")), TextLook.DarkBold, 36)
        {
            Anchor = Anchors.Top,
            Y = -232,
            MaxWidth = 316,
        });
        Add(new Label(Text.Key("WIN_UP_TO", ("AMOUNT", Amounts.Written(terms.WinUpToAmount))), TextLook.Faint, 26)
        {
            Anchor = Anchors.Top,
            Y = -284,
            MaxWidth = 316,
        });
        Add(new Button(isPopular ? "ui/btn_orange" : "ui/btn_green", pack.PriceString, buy, 38)
        {
            Name = $"Buy{pack.PackageId}",
            Icon = "icons/play_money",
            Anchor = Anchors.Top,
            Size = new Vector2(304, 100),
            Y = -338,
        });
        var former = ShopLooks.FormerPrice(pack, TextLook.Faint, 24);
        (former.Anchor, former.Y) = (Anchors.Top, -444);
        Add(former);
        // A sale ends, and so does the season of packs of limited time.
        Func<double>? secondsLeft = DiceSale.Running is { } sale && sale.Data.Replacement == pack.PackageId ? () => sale.SecondsLeft
            : terms.IsLimitedTime ? () => terms.EndTime - TimeManager.Instance.GetServerTimeSeconds()
            : null;
        if (secondsLeft is not null)
            Add(new Fit
            {
                Anchor = Anchors.Top,
                Padding = new Edges(18, 4),
                Y = -164,
                Content =
                {
                    new Frame("ui/label") { Stretch = 0 },
                    new Row
                    {
                        Spacing = 8,
                        Content = { new Image("icons/clock", 40), new TimeLabel(() => Times.FormatTimeDays(secondsLeft()), TextLook.Light, 24) },
                    },
                },
            });
    }
}
