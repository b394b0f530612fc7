using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Blackjack;

namespace Quillfern.Game.Blackjack.View;

/// <summary>How a hand has ended.</summary>
public enum HandStatus
{
    None,
    Win,
    Lose,
    Push,
    Bust,
    Blackjack,
    DealerBlackjack,
}

/// <summary>Finds out how a hand has ended, and which text and colours belong to that result.</summary>
internal static class HandStatuses
{
    /// <summary>Returns the result that follows from the chips that come back for the bet.</summary>
    public static HandStatus Of(BlackjackHandData hand) => hand switch
    {
        { busted: true } => HandStatus.Bust,
        _ when hand.amountWon < hand.amountBet => HandStatus.Lose,
        _ when hand.amountWon == hand.amountBet => HandStatus.Push,
        { blackjack: true } => HandStatus.Blackjack,
        _ => HandStatus.Win,
    };

    public static string KeyOf(HandStatus status) => status switch
    {
        HandStatus.Win => "WIN",
        HandStatus.Lose => "LOSE",
        HandStatus.Push => "PUSH",
        HandStatus.Bust => "BUST",
        HandStatus.Blackjack => "BLACKJACK_WON",
        HandStatus.DealerBlackjack => "DEALER_HAS_BLACKJACK",
        _ => "",
    };

    public static Colour ColourOf(HandStatus status) => status switch
    {
        HandStatus.Win => "#FFCC00",
        HandStatus.Blackjack or HandStatus.DealerBlackjack => "#DC71FF",
        HandStatus.Push => "#4A97E0",
        HandStatus.Lose or HandStatus.Bust => "#D9382F",
        _ => Colour.White,
    };

    public static TextLook LookOf(HandStatus status) =>
        status is HandStatus.Win or HandStatus.Blackjack or HandStatus.DealerBlackjack ? TextLook.DarkBold : TextLook.Plain;

    /// <summary>Returns the state that gives the bet's amount its colour.</summary>
    public static BetState StakeOf(HandStatus status) => status switch
    {
        HandStatus.Win => BetState.Won,
        HandStatus.Blackjack => BetState.Blackjack,
        HandStatus.Push => BetState.Back,
        HandStatus.Lose or HandStatus.Bust => BetState.Lost,
        _ => BetState.Bet,
    };
}
