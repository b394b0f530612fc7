/*
 * Builds a profile page from a player's profile, all in the constructor. The sections are stacked
 * from the top: a league sheet if there is a league, then the best hand with a fan of cards, then
 * four statistics. Each section gets its vertical position from the one above, so a change in
 * height has to be carried into the offsets.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Cards;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Profile;

/// <summary>How a player has fared at the tables: his league, his best hand and his numbers.</summary>
internal sealed class PokerPage : Node
{
    private const float WIDTH = ProfilePages.WIDTH, ROW = 50;

    public PokerPage(PlayerProfile profile)
    {
        Stretch = 0;
        // Y falls as the page goes down. Each offset is the height of a section plus a gap of 16:
        // 124 + 16 = 140 and 142 + 16 = 158. With a league the best hand is at -224 and the
        // numbers at -382, without one at -84 and -242.
        var y = -84f;
        if (profile.League is not null)
        {
            Add(new LeagueSheet(profile) { Anchor = Anchors.Top, Y = y, Size = new Vector2(WIDTH, 124) });
            y -= 140;
        }
        Add(BestHand(profile.Statistics.BestHand, y));
        Add(Numbers(profile.Statistics, y - 158));
    }

    private static Frame BestHand(string hand, float y)
    {
        // An empty key means that there is no hand to name. The label then says so, and Fan
        // returns an empty node.
        var key = LanguageKeys.GetHandTypeLanguageKey(hand);
        return new("ui/frame_felt")
        {
            Anchor = Anchors.Top,
            Y = y,
            Size = new Vector2(WIDTH, 142),
            Clips = true,
            Content =
            {
                new Image("fx/rays", 420) { X = 250, Alpha = 0.2f, Light = true },
                new Label(Text.Key("BEST_HAND"), TextLook.Soft, 24) { Pivot = Anchors.Left, Position = new Vector2(-424, 28), MaxWidth = 400 },
                new Label(Text.Key(key.Length == 0 ? "NO_HAND_YET" : key), TextLook.Gold, 42) { Name = "BestHand", Pivot = Anchors.Left, Position = new Vector2(-424, -18), MaxWidth = 420 },
                Fan(key),
            },
        };
    }

    /// <summary>The same cards as in the list of hands.</summary>
    private static Node Fan(string key)
    {
        var fan = new Node { Position = new Vector2(214, -20) };
        if (key.Length == 0) return fan;
        var cards = Card.ParseAll(HandRankingPopup.ExampleOf(key));
        // The fan is centred on index 2, so it is symmetrical for five cards. Card 0 lies at x
        // -168, 14 lower and turned by 10, card 4 at x 168, equally low and turned by -10.
        for (var i = 0; i < cards.Length; i++)
            fan.Add(new SmallCards([new PokerCardData(cards[i].Value, (int)cards[i].Suit)], 108, 0) { Position = new Vector2((i - 2) * 84, -MathF.Abs(i - 2) * 7), Rotation = (2 - i) * 5 });
        return fan;
    }

    private static Frame Numbers(UserStatistics statistics, float y)
    {
        (string Key, long Value)[] rows =
        [
            ("TOTAL_HANDS_PLAYED", statistics.TotalHandsPlayed), ("TOTAL_HANDS_WON", statistics.TotalHandsWon),
            ("BIGGEST_POT_WON", statistics.BiggestPotWon), ("TOTAL_PLAYERS_BUSTED", statistics.TotalPlayersBusted),
        ];
        var well = new Frame("ui/frame_well") { Anchor = Anchors.Top, Y = y, Size = new Vector2(WIDTH, 2 * ROW + 18) };
        for (var i = 0; i < rows.Length; i++)
        {
            // Fills the left column first, top before bottom. Row 2, the biggest pot, lands at
            // (228, 25), which is top right. Name and value start at opposite ends of 400 units,
            // and their widest sizes, 230 and 170, just fill them.
            var place = new Vector2(i < 2 ? -228 : 228, i % 2 == 0 ? ROW / 2 : -ROW / 2);
            well.Add(new Label(Text.Key(rows[i].Key), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = place - new Vector2(200, 0), MaxWidth = 230 });
            well.Add(new Label(rows[i].Value.ToString("N0", CultureInfo.InvariantCulture), TextLook.DarkBold, 27)
            {
                Name = rows[i].Key,
                Pivot = Anchors.Right,
                Position = place + new Vector2(200, 0),
                MaxWidth = 170,
            });
        }
        return well;
    }
}
