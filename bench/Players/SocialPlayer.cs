/*
 * Takes a player onto the social line in two steps, zone and then server, waiting for each to be
 * confirmed before going on.
 */
using Quillfern.Protocol.Social;

namespace Quillfern.Players;

/// <summary>A player's social connection.</summary>
public sealed class SocialPlayer(string address, HttpPlayer player) : LinePlayer(address, player, SocialCommands.ZONE)
{
    public async Task Join()
    {
        await LogIn();
        await Wait(SocialCommands.ON_ZONE_JOINED);
        await Ask(SocialCommands.JOIN_SERVER);
        await Wait(SocialCommands.ON_SERVER_JOINED);
    }
}
