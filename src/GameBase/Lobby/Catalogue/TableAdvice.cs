using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Cups;

namespace Quillfern.GameBase.Lobby.Catalogue;

/// <summary>Finds the tables that suit the player's chips.</summary>
public static class TableAdvice
{
    /// <summary>Players below this level are offered the first table.</summary>
    private const int STARTING_USER_LEVEL = 3;

    /// <summary>
    /// Unless the server sets another factor, a buy-in for the wheel above the lowest is recommended only to players who have this many
    /// times as many chips, so that they don't stake everything.
    /// </summary>
    private const float SPARE_BUY_INS = 1.5f;

    /// <summary>Whether the player is so new that the cheapest table is always recommended.</summary>
    public static bool IsNewcomer => User.Level < STARTING_USER_LEVEL;

    private static DataPairManager Pairs => DataPairManager.Instance;
    private static UserInformation User => UserManager.Instance.Information;
    private static long ReferenceChips => User.NeedsTutorial ? User.StartChips : User.Chips;

    /// <param name="among">The tables to choose from, in any order.</param>
    /// <returns>Null if the player's level is too low for all of them.</returns>
    public static Tournament? CashTable(IEnumerable<Tournament> among)
    {
        // An event's table may have a lower buy-in than a table with lower stakes, but it has the place of the table that it replaces.
        var reached = among.Where(static one => User.Level >= one.Template.Level).OrderBy(static one => one.DisplayIndex).ToArray();
        if (reached.Length == 0) return null;
        if (IsNewcomer) return reached[0];
        var chips = ReferenceChips;
        var fitting = Array.FindAll(reached, one => one.Template.PlayNowBrLow <= chips && chips < one.Template.PlayNowBrHigh);
        // An event's table comes first, but never one that is too dear or too cheap for the player.
        return Array.Find(fitting, static one => one.Template.IsGameEvent) ?? fitting.FirstOrDefault()
            ?? (chips >= reached[^1].Template.PlayNowBrHigh ? reached[^1] : reached[0]);
    }

    /// <summary>Returns the index of the buy-in that suits the player, for a wheel with several buy-ins.</summary>
    public static int BuyInAt(Tournament wheel) => IsNewcomer
        ? 0
        : Math.Max(0, wheel.Template.SpinAndPlayConfigs.Count(static level =>
            ReferenceChips >= level.Buyin * Pairs.GetFloat(CupSettings.SPARE_LEVEL_BUY_INS, SPARE_BUY_INS)) - 1);
}
