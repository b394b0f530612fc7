using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Cups;

/// <summary>How the receiver has fared in a tournament.</summary>
public abstract class TournamentResultBaseData : SocketRecord
{
    /// <summary>0 for the winner.</summary>
    public int place;

    /// <summary>Chips, which are in the bank already.</summary>
    public long prize;

    /// <summary>The player has come nearer to the ring of the table.</summary>
    public bool badgeProgressionMade;

    /// <summary>All that the player has won here towards its rings.</summary>
    public long badgeProgress;
    public Balance? bank;

    /// <summary>Never travels here: it was told just before.</summary>
    public long experienceGained;
}

public sealed class SitNGoResultData : TournamentResultBaseData
{
    /// <summary>Seconds.</summary>
    public double tournamentDuration;
    public long globalEventPoints;
    public int globalEventId = -1;

    /// <summary>The lesson that this was, -1 for none.</summary>
    public int pokerTutorialId = -1;
    public int pokerTutorialIndex = -1;

    public SitNGoResultData() { }
    public SitNGoResultData(SocketObject payload) => ParseDict(payload);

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

/// <summary>What the wheel has drawn before the first hand, and at the end how the receiver has fared.</summary>
public sealed class SpinAndPlaySpinData : TournamentResultBaseData
{
    /// <summary>All slices of the wheel, the drawn one among them. Only told when it turns.</summary>
    public List<SpinPrizeData> prizes = [];

    public SpinAndPlaySpinData() { }
    public SpinAndPlaySpinData(SocketObject payload) => ParseDict(payload);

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
    /// <summary>How many times the buy-in.</summary>
    public long multi;
    public long prize;

    /// <summary>So many times in a million.</summary>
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
