using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>
/// A gift that a feature has for the player's first visit. On the server this is a mission without a task, which can be claimed once. No
/// list of missions shows it.
/// </summary>
/// <param name="mission">Returns the mission, or null while the server hasn't sent one.</param>
internal sealed class GiftMission(Func<Mission?> mission)
{
    private readonly Busy m_Claiming = new();

    /// <summary>Whether the player can claim the gift now. Servers may send a mission with the number -1 if there is no gift.</summary>
    public bool IsReady =>
        mission() is { IsClaimed: false, MissionId: >= 0 } gift && UserManager.Instance.Information.Level >= gift.Level
        && TimeManager.Instance.GetLongServerTimeSeconds() is var now && now >= gift.StartTime && (gift.EndTime == 0 || now < gift.EndTime);

    /// <summary>
    /// Claims the gift. Returns its contents, which are empty if the server has refused the claim and the player has been told why. Null if
    /// there is no result.
    /// </summary>
    public async Task<IReadOnlyList<Prize>?> Claim()
    {
        if (m_Claiming.IsOn || !IsReady || mission() is not { } gift) return null;
        var reply = await m_Claiming.During(() => ExternalCommunicationManager.Instance.Ask(new ClaimMission { MissionId = gift.MissionId }));
        if (!reply.IsResult(out var claimed)) return null;
        // The server refuses if the player already has the gift or its time is over. In both cases there is nothing left to claim.
        gift.IsClaimed = true;
        if (!claimed.Success) MissionClaims.Explain(claimed.Message);
        return claimed.Rewards;
    }
}
