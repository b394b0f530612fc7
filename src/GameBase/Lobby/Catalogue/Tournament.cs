using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Lobby.Catalogue;

public enum TournamentType
{
    CashGame,
    BigWin,
    HeadsUp,
    RoyalPoker,
    PushOrFold,
    SitNGo,
    SpinAndPlay,
    Blackjack,
    Unknown,
}

/// <summary>How the lobby shows a table.</summary>
public enum TournamentState
{
    Locked,
    Open,
    Maintenance,
    ComingSoon,
    AvailableSoon,
}

/// <summary>A kind of table at which the player can sit down. Cash tables are tournaments, too.</summary>
public sealed class Tournament
{
    public required string Uid { get; init; }

    /// <summary>The number by which the server knows this table, for example in requests to join or unlock it.</summary>
    public required int SaloonId { get; init; }
    public int DisplayIndex { get; init; }
    public string Name { get; init; } = "";
    public string LanguageKeyName { get; init; } = "";
    public TournamentType Type { get; init; }
    public required TournamentTemplate Template { get; init; }
    public TournamentVisuals? Visuals { get; init; }
    public bool LimitedTime { get; init; }

    /// <summary>When a table of limited time opens, in server seconds. The two times below are in server seconds, too.</summary>
    public long StartTime { get; init; }
    public long EndTime { get; init; }
    public long AnnouncementTime { get; init; }

    public TournamentState State { get; set; }

    private (bool IsAnnouncing, bool IsActive) m_Turn;

    public long MinBuyin => Template.MinBuyInValue;

    /// <summary>The highest buy-in. Some servers send only the lowest one for cups, which have a single price.</summary>
    public long MaxBuyin => Math.Max(Template.MinBuyInValue, Template.MaxBuyInValue);

    public long SmallBlind => Template.BlindLevels.Count > 0 ? Template.BlindLevels[0].SmallBlind : 0;
    public long BigBlind => Template.BlindLevels.Count > 0 ? Template.BlindLevels[0].BigBlind : 0;

    /// <summary>The chips that the places of a cup win, from the first place on. Places without a prize are left out.</summary>
    public IReadOnlyList<long> Prizes => [.. Template.PrizeDistribution.TakeWhile(static prize => prize > 0)];

    /// <summary>
    /// Whether this is a cup. It is played until one player has all chips, and the best players get prizes. The chips have no value outside
    /// the cup. Also true for lessons, which are played like cups.
    /// </summary>
    public bool IsKnockout => Type is TournamentType.SitNGo or TournamentType.SpinAndPlay;

    /// <summary>Whether the lobby has a place for such tables. A server may list other kinds, too.</summary>
    public bool IsInLobby => IsKnockout || Type is TournamentType.CashGame or TournamentType.Blackjack;

    /// <summary>Whether the table is one of the poker lessons.</summary>
    public bool IsTutorial => Template.PokerTutorial is not null;

    /// <summary>Whether the player's level is too low and they haven't bought the table.</summary>
    public bool Locked => !UserManager.Instance.CheckTournamentUnlockStatus(Template.Level, SaloonId);
    public bool IsActive => !LimitedTime || TimeManager.Instance.IsServerTimeWithinTimeRange(StartTime, EndTime);
    public bool IsAnnouncing =>
        AnnouncementTime < StartTime && TimeManager.Instance.IsServerTimeWithinTimeRange(AnnouncementTime, StartTime);

    /// <summary>Whether the table was open for a limited time and has closed.</summary>
    public bool IsOver => LimitedTime && TimeManager.Instance.GetLongServerTimeSeconds() >= EndTime;

    /// <summary>Whether the table has been announced, opened or closed since its state was last set.</summary>
    internal bool HasTurned => m_Turn != (IsAnnouncing, IsActive);

    public static Tournament Of(Location location, TournamentTemplate template) => new()
    {
        Uid = location.Uid,
        SaloonId = location.SaloonId,
        DisplayIndex = location.DisplayIndex,
        Name = location.Name,
        LanguageKeyName = location.LanguageKeyName,
        Type = Convert(location.Type),
        Template = template,
        Visuals = location.Visuals,
        LimitedTime = location.LimitedTime,
        StartTime = location.StartTime,
        EndTime = location.EndTime,
        AnnouncementTime = location.AnnouncementTime,
    };

    public static TournamentType Convert(string type) => type switch
    {
        SaloonTypes.CASH_GAME => TournamentType.CashGame,
        "BIG_WIN_SALOON" => TournamentType.BigWin,
        "HEADS_UP_SALOON" => TournamentType.HeadsUp,
        "ROYAL_POKER_SALOON" => TournamentType.RoyalPoker,
        "PUSH_OR_FOLD_SALOON" => TournamentType.PushOrFold,
        SaloonTypes.SIT_N_GO or "SIT_N_GO_GLOBAL_EVENT" => TournamentType.SitNGo,
        SaloonTypes.SPIN_AND_PLAY => TournamentType.SpinAndPlay,
        SaloonTypes.BLACKJACK or "bj" => TournamentType.Blackjack,
        _ => TournamentType.Unknown,
    };

    /// <summary>Sets the state that follows from the player's level, the tables that they have unlocked, and the time.</summary>
    public void RefreshState()
    {
        m_Turn = (IsAnnouncing, IsActive);
        State = AnnouncementTime > 0 && IsAnnouncing ? TournamentState.AvailableSoon : Locked ? TournamentState.Locked : TournamentState.Open;
    }

    public override string ToString() => Uid;
}
