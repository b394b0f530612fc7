/*
 * Answers a profile request by looking up the person, filling in the account details and
 * statistics, and then letting each feature work on the finished JSON. Villagers have no stored
 * statistics here, so theirs are derived from their simulated life at the current server time.
 */
using Quillfern.Cards;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Profiles;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Accounts;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Social;

/// <summary>
/// Answers requests for the profile of a player or villager, with all that everybody may know. Board money, e-mail addresses and everything
/// about a player's device are private.
/// </summary>
public sealed class ProfileCommand(AccountStore accounts, Statistics statistics, ServerClock clock, FeatureSet features)
{
    private readonly People m_People = new(accounts);

    public void AddTo(Commands commands) => commands[new GetProfile().Path] = new(Get);

    private Result Get(CommandCall call)
    {
        var asked = HttpRecord.Read<GetProfile>(call.Body).UserId;
        // Number 0 asks for the caller's own profile; a number that belongs to nobody is refused.
        var person = m_People.Find(asked == 0 ? call.Player.Id : asked) ?? throw Refusal.NoProfile();
        var villager = Villager.Find(person.Id);
        var country = villager?.Country ?? accounts.CountryOf(person.Id);
        // Null marks a player, for whom the account store and the stored statistics are read
        // below.
        var life = villager is not null ? VillagerLife.Of(villager, clock.Seconds) : null;
        var user = person.Describe();
        user.CreatedAt = life?.Since ?? accounts.Get(person.Id).CreatedAt;
        user.CountryFlag = country.Length == 0 ? "" : "art/flags/" + country;
        var result = Result.Of(new ProfileResult { Profile = new() { User = user, Statistics = life is null ? statistics.Of(person.Id) : NumbersOf(life) } });
        // Runs last because features edit the JSON object itself, so they need the complete
        // profile.
        features.Each(feature => feature.Describe(person.Id, result.Fields["profile"]!.AsObject()));
        return result;
    }

    /// <summary>
    /// The hand's category is used as an index, so HAND_NAMES must keep the order of the category's
    /// values.
    /// </summary>
    private static UserStatistics NumbersOf(VillagerLife life) => new()
    {
        TotalHandsPlayed = (int)life.Hands,
        TotalHandsWon = (int)life.HandsWon,
        BiggestPotWon = life.BiggestPot,
        TotalPlayersBusted = (int)life.Busted,
        TotalSitAndGoWon = (int)life.CupsWon,
        BestHand = WinningPlayerData.HAND_NAMES[(int)HandEvaluator.Evaluate(life.BestHand).Category],
        BestHandCards = Statistics.Written(life.BestHand),
    };
}
