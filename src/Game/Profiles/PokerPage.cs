using System.Numerics;
using Quillfern.Cards;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Profiles;

/// <summary>The page with a player's league, best hand and statistics.</summary>
internal sealed class PokerPage : Node
{
    private const float WIDTH = ProfilePages.WIDTH, HALF = WIDTH / 2 - 8, ROW = 50;

    public PokerPage(PlayerProfile profile)
    {
        Stretch = 0;
        var top = 0f;
        if (profile.League is not null)
        {
            var beside = Features.Bring(feature => feature.BesideLeague(profile)).FirstOrDefault();
            Add(new LeagueSheet(profile, isNarrow: beside is not null) { Anchor = Anchors.TopLeft, Size = new Vector2(beside is null ? WIDTH : HALF, 124) });
            if (beside is not null) Add(new Node { Anchor = Anchors.TopRight, Size = new Vector2(HALF, 124), Content = { beside } });
            top = -140;
        }
        Add(BestHand(profile.Statistics, top));
        Add(Numbers(profile, top - 158));
        Add(new Node
        {
            Anchor = Anchors.Bottom,
            Size = new Vector2(WIDTH, 168),
            Content = { Features.Bring(feature => feature.BelowStatistics(profile)).ToArray() },
        });
    }

    private static Frame BestHand(UserStatistics numbers, float y)
    {
        var key = LanguageKeys.GetHandTypeLanguageKey(numbers.BestHand);
        return new("ui/frame_felt")
        {
            Anchor = Anchors.Top,
            Y = y,
            Size = new Vector2(WIDTH, 142),
            Clips = true,
            Content =
            {
                new Image("fx/rays", 420) { X = 250, Alpha = 0.2f, Light = true, Active = key.Length > 0 },
                new Label(Text.Key("BEST_HAND"), TextLook.Light, 24) { Pivot = Anchors.Left, Position = new Vector2(-424, 28), MaxWidth = 400 },
                new Label(Text.Key(key.Length == 0 ? "NO_HAND_YET" : key), TextLook.Gold, 42)
                { Name = "BestHand", Pivot = Anchors.Left, Position = new Vector2(-424, -18), MaxWidth = 420 },
                Fan(numbers, key.Length > 0),
            },
        };
    }

    /// <summary>
    /// Creates the five cards of the best hand, or faint backs if there is none yet. Shows nothing if the hand is known but its cards
    /// aren't.
    /// </summary>
    private static Node Fan(UserStatistics numbers, bool hasHand)
    {
        var fan = new Node { Position = new Vector2(214, -20) };
        PokerCardData?[] cards = hasHand
            ? [.. Card.ParseAll(numbers.BestHandCards).Select(static card => new PokerCardData(card))]
            : new PokerCardData?[5];
        for (var i = 0; i < cards.Length; i++)
            fan.Add(new SmallCards([cards[i]], 108, 0, bright: hasHand ? 1 : 0)
            {
                Position = new Vector2((i - 2) * 84, -MathF.Abs(i - 2) * 7),
                Rotation = (2 - i) * 5,
            });
        return fan;
    }

    private static Frame Numbers(PlayerProfile profile, float y)
    {
        var numbers = profile.Statistics;
        var rows = new List<(string Key, long Value)>
        {
            ("TOTAL_HANDS_PLAYED", numbers.TotalHandsPlayed), ("TOTAL_HANDS_WON", numbers.TotalHandsWon), ("BIGGEST_POT_WON", numbers.BiggestPotWon),
            ("TOTAL_PLAYERS_BUSTED", numbers.TotalPlayersBusted), ("TOTAL_SIT_N_GO_WON", numbers.TotalSitAndGoWon),
        };
        if (profile.Friends is { } friends) rows.Add(("POKER_BUDDIES", friends));
        var well = new Frame("ui/frame_well") { Anchor = Anchors.Top, Y = y, Size = new Vector2(WIDTH, 3 * ROW + 18) };
        for (var i = 0; i < rows.Count; i++)
        {
            var place = new Vector2(i < 3 ? -228 : 228, (1 - i % 3) * ROW);
            if (i % 3 == 1) well.Add(new Frame("ui/frame_sheet") { Size = new Vector2(436, ROW + 2), Position = place, Alpha = 0.5f });
            well.Add(new Label(Text.Key(rows[i].Key), TextLook.Faint, 24)
            {
                Pivot = Anchors.Left,
                Position = place - new Vector2(200, 0),
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 1.05f,
                MaxWidth = 230,
            });
            well.Add(new Label(Amounts.Written(rows[i].Value), TextLook.DarkBold, 27)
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
