using Quillfern.Cards;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Lessons.Table;

/// <summary>Shows the villagers' cards in some lessons, so that the player understands what they do.</summary>
internal static class OpenCards
{
    public static void Show(PokerGame game, PokerCardsData deal)
    {
        // The table may have closed while the cards were being dealt.
        if (game.Tournament.Template.PokerTutorial is not { ShowCards: true } lesson || game.View is not PokerView { IsDestroyed: false } view) return;
        var deck = Card.ParseAll(lesson.Deck);
        foreach (var player in game.Table.Seats.Players.Where(static player => !player.IsClientUser))
        {
            player.UserCards = [.. deal.dealSequence.Zip(deck).Where(dealt => dealt.First == player.ServerSeatIndex)
                .Select(static dealt => new PokerCardData(dealt.Second))];
            if (view.Places.At(player.SeatIndex) is not { } parts) continue;
            view.Places.BringForward(parts, true, instant: false);
            parts.Cards.Reveal(player.UserCards, instant: false);
        }
    }
}
