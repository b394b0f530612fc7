using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>Something at a table to which a lesson points.</summary>
/// <param name="Find">Finds the nodes that are lit together. Returns none while they aren't there.</param>
/// <param name="Side">The side on which the balloon stands, seen from the place. Null for the side towards the middle.</param>
public sealed record LessonPlace(Func<PokerGame, IEnumerable<Node>> Find, Vector2? Side = null)
{
    private const float ROOM = 16;

    public static readonly LessonPlace Call = new(static game => Buttons(game, "CallButton"), Vector2.UnitY);

    /// <summary>The raise button, together with the raise bar if the player can choose the amount.</summary>
    public static readonly LessonPlace Raise =
        new(static game => Buttons(game, "RaiseButton").Concat(RaiseBars(game).Where(static bar => bar.Interactable)), Vector2.UnitY)
        {
            Beside = RaiseBars,
        };

    public static readonly LessonPlace Hamburger =
        new(static _ => Stage.Current.Root.Find<Pressable>().Where(static button => button is { Name: "MenuButton", IsActiveInTree: true }), -Vector2.UnitY)
        {
            Opens = static () => PopupManager.Instance.Show(new HandRanking()),
        };

    public static readonly LessonPlace DealerButton = new(static game => game.Find<Image>().Where(static image => image.Name == "DealerButton"));
    public static readonly LessonPlace OwnCards = new(static game => CardsAt(game, 0)
        .Concat(game.Find<Frame>().Where(static frame => frame is { Name: "HandRanking", IsActiveInTree: true })), -Vector2.UnitX);

    public static LessonPlace TableCards(int first, int count) => new(
        game => game.Find<PokerTableCardsView>().SelectMany(cards => cards.Slots.Skip(first).Take(count)), first == 0 && count < 3
            ? Vector2.UnitX : Vector2.UnitY);

    /// <summary>A player with their cards. Folded cards don't count, since the balloon would follow them to the dealer.</summary>
    /// <param name="seat">The number of the seat on the server.</param>
    public static LessonPlace Seat(int seat) => new(game => game.Find<PokerPlayerView>().Where(view => view.Player.ServerSeatIndex == seat)
        .SelectMany(static view => view.Find<Portrait>().Concat<Node>(view.Find<Frame>()).Where(static part => part.IsActiveInTree))
            .Concat(game.Table.Seats.At(seat) is { UserHasFolded: true } ? [] : CardsAt(game, seat)));

    /// <summary>
    /// Returns the open cards of each player. They stay visible whatever else is lit, since they explain what the players do.
    /// </summary>
    public static IEnumerable<List<Node>> OpenCards(PokerGame game) =>
        game.Table.Seats.Players.Where(static player => player is { HasCards: true, UserCards.Count: > 0 })
            .Select(player => CardsAt(game, player.ServerSeatIndex).ToList());

    /// <summary>Another place that is lit at the same time. What lies between the two stays dark. Null for none.</summary>
    public LessonPlace? Second { get; init; }

    /// <summary>Finds nodes that stay dark but mustn't be covered by the balloon.</summary>
    public Func<PokerGame, IEnumerable<Node>>? Beside { get; init; }

    /// <summary>Called when the player presses the place while the balloon explains it. If null, such a press is like any other.</summary>
    public Action? Opens { get; init; }

    /// <summary>Returns a box around those nodes that are still visible. Null if none of them is.</summary>
    /// <param name="nodes">The nodes.</param>
    /// <param name="space">The node in whose space the box is measured.</param>
    public static Box? BoxOf(List<Node> nodes, Node space)
    {
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var node in nodes)
        {
            if (!node.IsActiveInTree) continue;
            foreach (var corner in (ReadOnlySpan<Vector2>)[node.Box.Corner, node.Box.Corner + node.Box.Size])
            {
                var at = space.ToLocal(node.ToWorld(corner));
                (least, most) = (Vector2.Min(least, at), Vector2.Max(most, at));
            }
        }
        return least.X > most.X ? null : new Box(least, most - least).Grown(ROOM);
    }

    private static IEnumerable<PokerRaiseBarView> RaiseBars(PokerGame game) => game.Find<PokerRaiseBarView>().Where(static bar => bar.IsActiveInTree);

    private static IEnumerable<Node> Buttons(PokerGame game, string name) =>
        game.Find<Pressable>().Where(button => button.Name == name && button.IsActiveInTree);

    private static IEnumerable<Node> CardsAt(PokerGame game, int seat) =>
        game.View is PokerView view && game.Table.Seats.At(seat) is { } player && view.Places.At(player.SeatIndex) is { } parts
            ? parts.Cards.Find<PokerCardView>().Where(static card => card.IsActiveInTree) : [];
}
