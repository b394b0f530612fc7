/*
 * Takes a seat with a request over HTTP, then plays over a table connection by answering the
 * messages that concern its own seat. Cards are gathered from the messages during a hand, and
 * Decide hands them to Guests.Reader at each turn. Play ends after the wanted hands or when the
 * chips are gone, and leaves the table either way. Life uses the returned count to work out how
 * much of the quarter of an hour is left.
 */
using Quillfern.Cards;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Poker;
using Quillfern.Server.Poker.Tables;
using Quillfern.Shared.Evenings;
using Quillfern.Shared.Players;

namespace Quillfern.Weeks;

/// <summary>Plays some hands at one table sensibly: bets on good cards, and pays little to wait for better ones.</summary>
internal sealed class Sitting(ServerProcess server, HttpPlayer player, CashKind kind)
{
    /// <summary>
    /// Cards of the current hand only; both lists are emptied when a new hand starts.
    /// </summary>
    private readonly List<Card> m_Cards = [], m_TableCards = [];

    /// <returns>The number of hands played before the chips were gone.</returns>
    public async Task<int> Play(long buyIn, int hands)
    {
        var joined = await player.Ask("poker/play-game", new JoinTable { LocationId = kind.SaloonId, BuyIn = buyIn }.ToJson());
        // Any other answer means there is no seat to play from, so the whole run stops here.
        if (joined.Text("cmd") != "PlayPokerGame") throw new InvalidDataException($"No seat: {joined}");
        using var table = new TablePlayer(server.Address, player);
        await table.Sit(joined.Int("id"));
        var (played, isBroke) = (0, false);
        while (played < hands && !isBroke)
        {
            var message = await table.NextCall();
            table.Received.Clear();
            switch (message.Command)
            {
                case TableCommands.ON_NEWHAND_STARTED:
                    m_Cards.Clear();
                    m_TableCards.Clear();
                    break;
                // Cards dealt to other seats are skipped, so m_Cards stays empty until this player
                // is in a hand.
                case TableCommands.ON_DEAL_PLAYER_CARDS when SocketRecord.Read<PokerCardsData>(message.Payload) is var dealt && dealt.playerIndex == table.Seat:
                    m_Cards.AddRange(dealt.cards.Select(Read));
                    break;
                case TableCommands.ON_NEW_ROUND:
                    m_TableCards.AddRange(SocketRecord.Read<PokerNewRoundData>(message.Payload).cards.Select(Read));
                    break;
                case TableCommands.ON_TURN_START when SocketRecord.Read<PokerTurnStartData>(message.Payload) is var turn && turn.ServerSeatIndex == table.Seat:
                    await Decide(table, turn);
                    break;
                case TableCommands.ON_SHOW_OR_HIDE_CARDS when message.Payload.Int("index") == table.Seat:
                    await table.Ask(TableRequest.SHOW_OR_HIDE, new ShowOrHideRequest());
                    break;
                // A hand that was already running when the player sat down doesn't count, as they
                // hold no cards in it.
                case TableCommands.ON_DEVIDE_WINNINGS when m_Cards.Count > 0:
                    played++;
                    break;
                // Ends the loop early; Life then picks a table again by the chips that remain.
                case TableCommands.ON_REBUY_STATUS:
                    isBroke = true;
                    break;
                case TableCommands.ON_ERROR:
                    throw new InvalidDataException(message.Payload.ToJson());
            }
        }
        await table.Ask(TableRequest.LEAVE);
        // Waits until the own seat is empty, so that the caller doesn't read chips or join another
        // table while still seated.
        await table.Wait(TableCommands.ON_PLAYER_REMOVED_FROM_SEAT, left => left.Int("index") == table.Seat);
        return played;
    }

    /// <summary>
    /// The protocol counts suits and values from 1, Card from 0: suit 4 with value 13 becomes the
    /// ace of spades, value 12.
    /// </summary>
    private static Card Read(PokerCardData card) => new((Suit)((int)card.Suit - 1), (int)card.Value - 1);

    private Task Decide(TablePlayer table, PokerTurnStartData turn)
    {
        var (action, value) = Guests.Reader(new(m_Cards, m_TableCards, new(turn.ServerSeatIndex, turn.CallAmount, turn.MinRaise, turn.MaxRaise,
            turn.RaiseSteps, turn.ChipsAmount, turn.BetAmount, turn.PotAmount), []));
        // With few chips the smallest raise can exceed the largest, and Math.Clamp throws if its
        // limits are reversed. The lower limit is therefore the smaller of the two: 400 and 250
        // leave only 250. Actions other than a raise send 0.
        return table.Act((PokerPlayer.Action)action, action == HandAction.Raise ? Math.Clamp(value, Math.Min(turn.MinRaise, turn.MaxRaise), turn.MaxRaise) : 0);
    }
}
