using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Cups;

/// <summary>The receiver's result in a tournament.</summary>
public abstract class TournamentResultBaseData : SocketRecord
{
    /// <summary>The final place, counted from 0 for the winner.</summary>
    public int place;

    /// <summary>The chips that the player has won. The bank includes them already.</summary>
    public long prize;

    /// <summary>Whether the result counts towards the ring that players can win at this table.</summary>
    public bool badgeProgressionMade;

    /// <summary>How many cups the player has won so far towards the rings of this table.</summary>
    public long badgeProgress;
    public Balance? bank;

    /// <summary>The experience for the result. Not sent with it: the game fills it in from an earlier message.</summary>
    public long experienceGained;
}

public sealed class SitNGoResultData : TournamentResultBaseData
{
    /// <summary>How long the tournament has lasted, in seconds.</summary>
    public double tournamentDuration;
    public long globalEventPoints;
    public int globalEventId = -1;

    /// <summary>The number of the lesson that has ended; -1 if the table was no lesson.</summary>
    public int pokerTutorialId = -1;
    public int pokerTutorialIndex = -1;

    protected override void Fields(SocketKeys keys)
    {
        place = keys.Int("place", place);
        prize = keys.Long("prize", prize);
        badgeProgressionMade = keys.Bool("badgeProgressionMade", badgeProgressionMade);
        badgeProgress = keys.Long("badgeProgress", badgeProgress);
        tournamentDuration = keys.Double("tournamentDuration", tournamentDuration);
        globalEventPoints = keys.Long("globalEventPoints", globalEventPoints);
        globalEventId = keys.Int("globalEventId", globalEventId);
        pokerTutorialId = keys.Int("pokerTutorialId", pokerTutorialId);
        pokerTutorialIndex = keys.Int("pokerTutorialIndex", pokerTutorialIndex);
        bank = Balance.Of(keys, bank);
    }
}

/// <summary>The prize that the wheel has drawn before the first hand, or the receiver's result at the end of the tournament.</summary>
public sealed class SpinAndPlaySpinData : TournamentResultBaseData
{
    /// <summary>All slices of the wheel, including the drawn one. Empty in the result.</summary>
    public List<SpinPrizeData> prizes = [];

    protected override void Fields(SocketKeys keys)
    {
        prize = keys.Long("prize", prize);
        place = keys.Int("place", place);
        badgeProgressionMade = keys.Bool("badgeProgressionMade", badgeProgressionMade);
        badgeProgress = keys.Long("badgeProgress", badgeProgress);
        prizes = keys.List("prizeConfig", prizes);
        bank = Balance.Of(keys, bank);
    }
}

public sealed class SpinPrizeData : SocketRecord
{
    /// <summary>The factor by which the buy-in is multiplied.</summary>
    public long multi;
    public long prize;

    /// <summary>The chance that this slice is drawn, in millionths.</summary>
    public int chance;

    public SpinPrizeData() { }
    public SpinPrizeData(long multi, long prize, int chance) => (this.multi, this.prize, this.chance) = (multi, prize, chance);

    protected override void Fields(SocketKeys keys)
    {
        multi = keys.Long("multi", multi);
        prize = keys.Long("prize", prize);
        chance = keys.Int("chance", chance);
    }
}
