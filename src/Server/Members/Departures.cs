using Quillfern.Protocol.Members;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Members;

/// <summary>Deletes the accounts of players who have asked for it, after 30 days in which they can change their minds.</summary>
internal sealed class Departures(Services services)
{
    private const long GRACE_SECONDS = 30 * SecondsIn.DAY;
    private static readonly TimeSpan m_Pause = TimeSpan.FromHours(1);

    /// <summary>Returns when the player's account will be deleted, in server seconds; 0 if it won't.</summary>
    public long DueOf(int player) => services.Database.Number($"SELECT leaves_at FROM member WHERE account = {player}");

    public AccountDeletionRequested Request(CommandCall call, RequestAccountDeletion request)
    {
        if (DueOf(call.Player.Id) == 0) Set(call.Player.Id, services.Clock.Seconds + GRACE_SECONDS);
        return new() { Success = true, DeletedAt = DueOf(call.Player.Id) };
    }

    public AccountDeletionCancelled Cancel(CommandCall call, CancelAccountDeletion request)
    {
        Set(call.Player.Id, 0);
        return new() { Success = true };
    }

    /// <summary>Deletes the accounts that are due, now and every hour.</summary>
    public void Begin()
    {
        GameLoop.Start(async () =>
        {
            // This is called in a transaction. Within it, a deletion that fails would be stored in part.
            await Task.Yield();
            DeleteDue();
        });
        GameLoop.Every(services.Clock, m_Pause, DeleteDue);
    }

    private void DeleteDue()
    {
        foreach (var player in services.Database.Query(
            $"SELECT account FROM member WHERE leaves_at > 0 AND leaves_at <= {services.Clock.Seconds}", static row => row.GetInt32(0)))
            TryDelete(player);
    }

    private void Set(int player, long leavesAt) => services.Database.Execute($"UPDATE member SET leaves_at = {leavesAt} WHERE account = {player}");

    /// <summary>
    /// Deletes one account. If that fails, the account is tried again in an hour, and the other accounts are still deleted now.
    /// </summary>
    private void TryDelete(int player)
    {
        try
        {
            Delete(player);
        }
        catch (Exception fault)
        {
            services.Log.LogError(fault, "Player {Player} can't leave", player);
        }
    }

    private void Delete(int player)
    {
        services.Accounts.PushOut(player);
        foreach (var table in services.Floor.Tables.ToArray()) table.Dismiss(player);
        services.Admission.Dismiss(player);
        services.Log.LogInformation("The account of player {Player} has been deleted", player);
    }
}
