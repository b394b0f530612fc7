/*
 * Connects the rings with the rest of the game by starting their managers and supplying nodes for
 * portraits, seats, tables and profiles. The logged-in player gets an OwnRing, which follows
 * RingManager, and others get a WornRing, which is told what to show.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Rings;

/// <summary>Rings, which players win in cups and wear on their portrait.</summary>
public sealed class RingsFeature : Feature
{
    public override void Begin()
    {
        // Only the access counts here, as the values are discarded. Both managers subscribe to the
        // game data in OnCreate, so they have to exist before it is read.
        _ = RingManager.Instance;
        _ = TournamentAchievementManager.Instance;
    }

    public override IEnumerable<Node> OnPortrait => [new OwnRing(48) { Position = new Vector2(-52, -42) }];

    /// <summary>
    /// The item can also be a ticket. Without an item the table gets no picture.
    /// </summary>
    public override IEnumerable<Image> ToWinAt(Tournament table) =>
        TournamentAchievementManager.Instance.GetItemByTournament(table) is { } ring ? [new Image(ring.Drawing, 64)] : [];

    public override void AddTo(PokerPlayerView seat, TableView table)
    {
        var (player, place) = (seat.Player, new Vector2(66, -24));
        if (UserManager.Instance.IsUser(player.UserID))
        {
            seat.Marks.Add(new OwnRing(50) { Position = place });
            return;
        }
        // With the user's number the ring follows later changes by itself, but the current one has
        // to be shown first.
        var ring = new WornRing(50, player.UserID) { Position = place };
        ring.Show(player.UserRingID, player.UserRingCount);
        seat.Marks.Add(ring);
    }

    public override IEnumerable<Node> OnPortraitOf(PlayerProfile player)
    {
        var place = new Vector2(-104, -80);
        if (player.UserId == UserManager.Instance.Information.UserID) return [new OwnRing(100) { Position = place }];
        var ring = new WornRing(100) { Position = place };
        ring.Show(player.Ring, player.RingCount);
        return [ring];
    }

    public override IEnumerable<ProfilePage> InProfile(PlayerProfile player) =>
        [new(Text.Key("RINGS"), () => new RingTray(UserManager.Instance.IsUser(player.UserId) ? null : RingsOf(player)))];

    public override IReadOnlyList<Exhibit> Exhibits => RingExhibits.All;

    /// <summary>
    /// Several rows may hold the same item, and ToDictionary would throw on a repeated key. Rows of
    /// 2 and 3 therefore become one entry of 5.
    /// </summary>
    private static Dictionary<int, long> RingsOf(PlayerProfile player) =>
        player.Things.GroupBy(static own => own.ItemId).ToDictionary(static own => own.Key, static own => own.Sum(static row => row.Amount));
}
