namespace Quillfern.Game.Poker.Offline;

/// <summary>A player in a hand that is played without a server.</summary>
public sealed class PokerPlayerInfo
{
    public string Name { get; init; } = "";
    public int SeatIndex { get; init; }
    public List<CardInfo> HandCards { get; } = [];

    /// <summary>The chips that the player has put in during the hand.</summary>
    public long TotalBet { get; set; }

    public bool Folded { get; set; }
    public bool AllIn { get; set; }
    public PokerHandInfo? LastHandResult { get; internal set; }

    public void Reset()
    {
        (TotalBet, Folded, AllIn) = (0, false, false);
        HandCards.Clear();
    }
}

/// <param name="AmountToMatch">
/// The pot takes each player's chips until their total bet reaches this amount. 0 if the pot has no limit; it is then the last one.
/// </param>
public sealed record PokerPotInfo(long AmountToMatch)
{
    public long PotAmount { get; internal set; }
    public List<PokerPlayerInfo> EligiblePlayers { get; } = [];
}

/// <summary>The players and pots of a hand that is played without a server.</summary>
public sealed class PokerGameData
{
    public List<PokerPlayerInfo> Players { get; } = [];
    public List<CardInfo> TableCards { get; } = [];
    public List<PokerPotInfo> CurrentChipsPerPot { get; } = [];

    public long CurrentTotalChipsInPot => CurrentChipsPerPot.Sum(static pot => pot.PotAmount);

    /// <summary>Divides the bets of all players among new pots, which replace the earlier pots.</summary>
    public void AddToPot()
    {
        CurrentChipsPerPot.Clear();
        CurrentChipsPerPot.AddRange(Players.Where(static player => player is { AllIn: true, TotalBet: > 0 }).Select(static player => player.TotalBet)
            .Distinct().Order().Select(static cap => new PokerPotInfo(cap)));
        if (Players.Exists(static player => !player.AllIn)) CurrentChipsPerPot.Add(new(0));

        var floor = 0L;
        foreach (var pot in CurrentChipsPerPot)
        {
            var ceiling = pot.AmountToMatch == 0 ? long.MaxValue : pot.AmountToMatch;
            foreach (var player in Players.Where(player => player.TotalBet > floor))
            {
                pot.PotAmount += Math.Min(player.TotalBet, ceiling) - floor;
                if (!player.Folded) pot.EligiblePlayers.Add(player);
            }
            floor = ceiling;
        }
        MergeUnwinnable();
    }

    /// <summary>Moves chips from pots that nobody can win any more to the pot below.</summary>
    private void MergeUnwinnable()
    {
        for (var i = CurrentChipsPerPot.Count - 1; i > 0; i--)
        {
            if (CurrentChipsPerPot[i].EligiblePlayers.Count > 0) continue;
            CurrentChipsPerPot[i - 1].PotAmount += CurrentChipsPerPot[i].PotAmount;
            CurrentChipsPerPot.RemoveAt(i);
        }
    }
}
