using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>Something at a table to which a lesson points.</summary>
/// <param name="Find">The nodes that are lit together; none while they aren't there.</param>
/// <param name="Side">Where the balloon stands, seen from there; towards the middle unless given.</param>
public sealed record LessonPlace(Func<PokerGame, IEnumerable<Node>> Find, Vector2? Side = null)
{
    private const float ROOM = 16;

    public static readonly LessonPlace Call = new(static game => Buttons(game, "CallButton"), Vector2.UnitY);

    /// <summary>With the bar on which the amount is chosen, where there is a choice.</summary>
    public static readonly LessonPlace Raise =
        new(static game => Buttons(game, "RaiseButton").Concat(RaiseBars(game).Where(static bar => bar.Interactable)), Vector2.UnitY)
        {
            Beside = RaiseBars,
        };

    public static readonly LessonPlace Hamburger =
        new(static _ => Stage.Current.Root.Find<Pressable>().Where(static button => button is { Name: "MenuButton", IsActiveInTree: true }), -Vector2.UnitY)
        {
            Opens = static () => PopupManager.Instance.Show<HandRankingPopup>(),
        };

    public static readonly LessonPlace DealerButton = new(static game => game.Find<Image>().Where(static image => image.Name == "DealerButton"));
    public static readonly LessonPlace OwnCards = new(static game => CardsAt(game, 0)
        .Concat(game.Find<Frame>().Where(static frame => frame is { Name: "HandRanking", IsActiveInTree: true })), -Vector2.UnitX);

    public static LessonPlace TableCards(int first, int count) => new(
        game => game.Find<PokerTableCardsView>().SelectMany(cards => cards.Slots.Skip(first).Take(count)), first == 0 && count < 3
            ? Vector2.UnitX : Vector2.UnitY);

    /// <param name="seat">By the server's number.</param>
    public static LessonPlace Seat(int seat) => new(game => game.Find<PokerPlayerView>().Where(view => view.Player.ServerSeatIndex == seat)
        .SelectMany(static view => view.Find<Portrait>().Concat<Node>(view.Find<Frame>()).Where(static part => part.IsActiveInTree))
            .Concat(CardsAt(game, seat)));

    /// <summary>The cards of each player that lie open. They explain what he does, so that they are seen whatever else is lit.</summary>
    public static IEnumerable<List<Node>> OpenCards(PokerGame game) =>
        game.Table.Seats.Players.Where(static player => player is { HasCards: true, UserCards.Count: > 0 })
            .Select(player => CardsAt(game, player.ServerSeatIndex).ToList());

    /// <summary>Stays dark, but has to be seen all the same.</summary>
    public Func<PokerGame, IEnumerable<Node>>? Beside { get; init; }

    /// <summary>What a press on it shows while the balloon waits.</summary>
    public Action? Opens { get; init; }

    /// <summary>Around what is still there of some nodes; null when nothing is.</summary>
    /// <param name="space">In whose space the box is.</param>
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
