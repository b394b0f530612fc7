using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>
/// A feature's gift for the player's first visit: a mission that is in no list, is done by coming, and can be claimed once.
/// </summary>
/// <param name="mission">Returns the mission, or null while the server hasn't sent one.</param>
internal sealed class GiftMission(Func<Mission?> mission)
{
    private readonly Busy m_Claiming = new();

    /// <summary>Whether the player can claim the gift now.</summary>
    public bool IsReady =>
        mission() is { IsClaimed: false } gift && UserManager.Instance.Information.Level >= gift.Level
        && TimeManager.Instance.GetLongServerTimeSeconds() is var now && now >= gift.StartTime && (gift.EndTime == 0 || now < gift.EndTime);

    /// <summary>Returns what the gift has brought, or null if nothing came of the claim.</summary>
    public async Task<IReadOnlyList<Prize>?> Claim()
    {
        if (m_Claiming.IsOn || !IsReady || mission() is not { } gift) return null;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimMission { MissionId = gift.MissionId }));
        if (!reply.IsResult(out var claimed)) return null;
        // The server refuses only a player who already has the gift.
        gift.IsClaimed = true;
        return claimed.Rewards;
    }
}
