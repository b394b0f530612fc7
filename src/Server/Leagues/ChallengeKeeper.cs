using Quillfern.Protocol.Leagues;
using Quillfern.Protocol.Notices;
using Quillfern.Protocol.Purse;
using Quillfern.Server.Http;
using Quillfern.Server.Items;
using Quillfern.Server.Notices;

namespace Quillfern.Server.Leagues;

/// <summary>
/// Keeps the challenge of every player. If the player hasn't opened a full chest when the next challenge begins, the chest is put among
/// their items.
/// </summary>
internal sealed class ChallengeKeeper(Services services, ItemsFeature items, StandingStore standings)
{
    public const string STORAGE = """
        CREATE TABLE league_challenge (
            account INTEGER PRIMARY KEY REFERENCES account (id), league INTEGER NOT NULL, points INTEGER NOT NULL, since INTEGER NOT NULL) STRICT
        """;

    /// <summary>Returns the current challenge, or null if there is none. This neither starts a challenge nor ends one.</summary>
    public Challenge? Running(int player) => StoredOf(player) is { } stored && !stored.IsOver(services.Clock.Seconds) ? stored : null;

    /// <summary>
    /// Returns the running challenge. If none is running, starts a new one for a player with a rank, and returns null for others.
    /// </summary>
    public Challenge? Of(int player)
    {
        if (Running(player) is { } running) return running;
        var (standing, stored) = (standings.Of(player), StoredOf(player));
        if (stored is { IsFull: true }) PutAway(player, Prize.Item(stored.Chest));
        if (standing.IsUnranked)
        {
            Delete(player);
            return null;
        }
        return Begin(player, standing);
    }

    public Challenge? Add(int player, long points)
    {
        if (Of(player) is not { } challenge) return null;
        var grown = challenge with { Points = Math.Min(challenge.Needed, challenge.Points + points) };
        Save(player, grown);
        return grown;
    }

    /// <summary>
    /// Opens a full chest. This works even when the time of the challenge is over, as long as the chest hasn't been put among the player's
    /// items.
    /// </summary>
    public LeagueChallengeChestClaimed Claim(CommandCall call, ClaimLeagueChallengeChest request)
    {
        if (StoredOf(call.PlayerId) is not { IsFull: true } full) return new() { Challenge = Of(call.PlayerId)?.ToData() };
        Delete(call.PlayerId);
        return new()
        {
            ClaimedItemId = full.Chest,
            Rewards = items.Unpack(call.PlayerId, full.Chest),
            Challenge = Of(call.PlayerId)?.ToData(),
        };
    }

    private void PutAway(int player, Prize chest)
    {
        services.Purse.Give(player, chest);
        services.Get<NoticesFeature>()?.Renew(player, new Notice { Type = LeagueNotices.CHEST_KEPT, Request = new(chest) });
    }

    private Challenge? StoredOf(int player) => services.Database.Query($"SELECT league, points, since FROM league_challenge WHERE account = {player}",
        static row => new Challenge(row.GetInt32(0), row.GetInt64(1), row.GetInt64(2))).SingleOrDefault();

    private void Delete(int player) => services.Database.Execute($"DELETE FROM league_challenge WHERE account = {player}");

    private Challenge Begin(int player, Standing standing)
    {
        var challenge = new Challenge(standing.Place.LeagueIndex, 0, services.Clock.Seconds);
        Save(player, challenge);
        return challenge;
    }

    private void Save(int player, Challenge challenge) => services.Database.Execute($"""
        INSERT OR REPLACE INTO league_challenge (account, league, points, since) VALUES ({player}, {challenge.League}, {challenge.Points}, {challenge.Since})
        """);
}
