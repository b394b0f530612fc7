using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The kinds of bonuses that depend on the rank.</summary>
public enum LeagueOverrideType
{
    DailyChipsBonus,
    DailyHalvestraMoneyBonus,
    DailyLoginMissionBonus,
    VaultBonus,
    BoardwalkBonus,
}

/// <summary>
/// Knows what each rank adds to the game's bonuses. The server pays them; this class calculates the same values to show them.
/// </summary>
public sealed class LeaguePerks : PlayerManager<LeaguePerks>
{
    private IReadOnlyList<LeagueOverrideData> m_Perks = [];

    /// <summary>All perks, with their icons and names.</summary>
    public static (LeagueOverrideType Type, string Icon, Text Name)[] Kinds { get; } =
    [
        (LeagueOverrideType.DailyChipsBonus, "icons/gift", Text.Key("DAILY_BONUS_CHIPS")),
        (LeagueOverrideType.DailyHalvestraMoneyBonus, "icons/board_money", Text.Key("DAILY_BONUS_HALVESTRA_MONEY")),
        (LeagueOverrideType.DailyLoginMissionBonus, "icons/missions", Text.Key("DAILY_LOGIN_BONUS")),
        (LeagueOverrideType.VaultBonus, "icons/vault", Text.Key("VAULT_BONUS")),
        (LeagueOverrideType.BoardwalkBonus, "icons/dice", Text.Key("BOARDWALK_BONUS")),
    ];

    /// <summary>The chips that the free bonus pays to players without a rank. Set by the free bonus, as is <see cref="DailyBoardMoney"/>.</summary>
    public long DailyChips { get; set; }

    /// <summary>The board money that the free bonus pays to players without a rank.</summary>
    public long DailyBoardMoney { get; set; }

    /// <summary>The points of today's mission for logging in. Set by the missions.</summary>
    public long LoginMissionPoints { get; set; }

    /// <summary>The mission points that players without a rank get for the daily log-in.</summary>
    public long DailyLoginPoints => m_Perks is [{ missions: { Count: > 0 } lowest }, ..]
        // The lowest rank has no bonus, so its points are the basic ones.
        ? lowest.Sum(static mission => mission.points)
        : LoginMissionPoints;

    private static League? OwnLeague => LeagueManager.Instance.Unranked ? null : LeagueManager.Instance.CurrentLeague;

    /// <summary>Whether the server has perks, and they have been loaded.</summary>
    public bool AreKnown => m_Perks.Count > 0;

    /// <summary>
    /// Returns the value of a perk at a rank; null stands for no rank. It is an amount or, for vault and boardwalk, a percentage.
    /// </summary>
    public long ValueAt(LeagueOverrideType type, League? league)
    {
        var perks = PerksAt(league);
        return type switch
        {
            LeagueOverrideType.DailyChipsBonus => GeneralLeagueOverrideData.Raise(DailyChips, perks.general.bonusCollectChipsMultiplier),
            LeagueOverrideType.DailyHalvestraMoneyBonus => GeneralLeagueOverrideData.Raise(DailyBoardMoney, perks.general.bonusCollectGoldMultiplier),
            LeagueOverrideType.DailyLoginMissionBonus => perks.missions.Count > 0 ? perks.missions.Sum(static mission => mission.points) : DailyLoginPoints,
            LeagueOverrideType.VaultBonus => GeneralLeagueOverrideData.Percent(perks.general.vaultMultiplier),
            _ => GeneralLeagueOverrideData.Percent(perks.general.boardwalkRollChipsMultiplier),
        };
    }

    /// <summary>Returns the value of a perk at the player's own rank.</summary>
    public long OwnValue(LeagueOverrideType type) => ValueAt(type, OwnLeague);

    /// <summary>Returns the exact factor by which the player's own rank raises what the vault or the boardwalk pays. 1 if it doesn't.</summary>
    public float OwnFactor(LeagueOverrideType type)
    {
        var factors = PerksAt(OwnLeague).general;
        return type == LeagueOverrideType.VaultBonus ? factors.vaultMultiplier : factors.boardwalkRollChipsMultiplier;
    }

    /// <summary>Describes how the player's rank raises an amount, beside the league's shield. Empty if it doesn't.</summary>
    /// <param name="what">The key of a text with the parameters [LEAGUE], [OLD] and [NEW], or [PERCENT].</param>
    /// <param name="percent">By how much the rank raises the amount. 0 for a text that doesn't say it.</param>
    /// <param name="isOnPaper">Whether the text stands on a light ground. Null on wood, where the colours of some leagues can't be read.</param>
    public static Text Describe(string what, long old, long raised, long percent = 0, bool? isOnPaper = false)
    {
        if (raised <= old || LeagueManager.Instance is not { Unranked: false, CurrentLeague: { } rank }) return default;
        var words = Text.Key(what, ("LEAGUE", LeagueLook.RankName(rank)),
            ("OLD", Amounts.Written(old)), ("NEW", Amounts.Written(raised)), ("PERCENT", Amounts.Percent(percent)));
        if (isOnPaper is { } isLight) words = LeagueLook.InColour(rank, words, isLight);
        return Text.MarkedBy(() => $"<sprite=\"{Path.GetFileName(LeagueLook.ShieldOf(rank.Place))}\" index=0> {words}");
    }

    public Text TextAt(LeagueOverrideType type, League? league) => ValueAt(type, league) is var value && type >= LeagueOverrideType.VaultBonus
        ? Amounts.Percent(value, "+")
        : Amounts.Written(value);

    protected override void OnCreate() => HearAny(LoadEvents.OnGameDataRead, Load);

    internal void Apply(IReadOnlyList<LeagueOverrideData> perks) => m_Perks = perks;

    private LeagueOverrideData PerksAt(League? league) => m_Perks.FirstOrDefault(perks => perks.leagueId == league?.leagueId) ?? new();

    private async void Load()
    {
        if (!DataPairManager.Instance.GetBool(LeagueSettings.HAS_PERKS)) return;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetLeagueOverrides());
        if (!IsDestroyed && reply.IsResult(out var result)) Apply(result.Data);
    }
}
