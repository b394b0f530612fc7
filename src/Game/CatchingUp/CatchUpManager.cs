using Quillfern.Engine;
using Quillfern.Game.Items;
using Quillfern.Game.Start;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.CatchingUp;

/// <summary>
/// Requests the player's current state whenever the game may have missed a change, for example after the connection was lost or when the
/// player has left a table. The parts of the answer go to the managers that they concern. Newer messages take precedence over it.
/// </summary>
public sealed class CatchUpManager : PlayerManager<CatchUpManager>
{
    private const float PAUSE = 1;

    /// <summary>
    /// Time limits in seconds for the first, the second and all later attempts. They get longer because the connection may be slow.
    /// </summary>
    private static readonly double[] m_Seconds = [4, 8, 20];

    private readonly UserInformation m_Player = UserManager.Instance.Information;
    private readonly Busy m_Asking = new();
    private bool m_IsDue;

    private static ServerHabits Server => UserManager.Instance.Server;

    /// <summary>Requests the player's state. If this is called while a request is running, another request follows.</summary>
    public async void Ask()
    {
        m_IsDue = true;
        if (!m_Asking.IsOn) await m_Asking.During(AskUntilAnswered);
    }

    protected override void OnCreate()
    {
        HearAny(UserEvents.OnLevelChanged, FetchBalance);
        foreach (var paid in (string[])
            [TournamentCommands.ON_ENTRY_FEE, TournamentCommands.ON_SIT_N_GO_RESULT, TournamentCommands.ON_SPIN_AND_PLAY_RESULT])
            GamesController.Instance.Listen<EmptyRecord>(paid, (_, _) => FetchBalance(), atOnce: true);
        Hear(SocialLayerManager.Instance.Joined, Ask);
        SocialLayerManager.Instance.Listen<EmptyRecord>(SocialCommands.ON_STANDING_CHANGED, _ => Ask());
        Hear(GamesControllerEvents.OnGameStarted, game =>
        {
            var isNew = !game.MayHaveSeat;
            game.Table.Events.OnEntered.Add(() =>
            {
                // At a new table, only the buy-in has changed the balance. Players who return may have missed more.
                if (!isNew || !Server.ReportsPurse) Ask();
                isNew = false;
            });
            game.Table.Events.OnToppedOff.Add((_, _) => FetchBalance());
        });
        HearAny(GamesControllerEvents.OnGameRemoved, AskAfterTable);
        Hear(GamesControllerEvents.OnLeaveReported, AskAfterTable);
        Hear(ExternalCommunicationEvents.OnAsked, FetchAfter);
    }

    private void AskAfterTable()
    {
        Ask();
        if (!Server.ReportsPurse) GamesController.Instance.AwaitChips(m_Asking.UntilFree());
    }

    /// <summary>
    /// Asks a server that doesn't report balances for the new one, because chips have been paid without a request: for a new level, in a cup
    /// or by the automatic top-off.
    /// </summary>
    private void FetchBalance()
    {
        if (!Server.ReportsPurse) Ask();
    }

    /// <summary>
    /// Asks a server that doesn't report the player's balance and items for both after each request that the player has waited for.
    /// </summary>
    private async void FetchAfter(Task answer)
    {
        if (Server.ReportsPurse) return;
        await Waits.WaitForTask(answer, DestroyToken);
        Ask();
    }

    private async Task AskUntilAnswered()
    {
        for (var tries = 0; m_IsDue && IsHere; tries++)
        {
            m_IsDue = false;
            var limit = TimeSpan.FromSeconds(m_Seconds[Math.Min(tries, m_Seconds.Length - 1)]);
            if (await AskOnce(limit)) continue;
            m_IsDue = true;
            await Waits.WaitForSeconds(PAUSE);
        }
    }

    /// <returns>Whether the server has answered.</returns>
    private static async Task<bool> AskOnce(TimeSpan limit)
    {
        if (Server.HasCatchUp) return (await ExternalCommunicationManager.Instance.Ask(new CatchUp(), limit)).IsAnswered;
        _ = InventoryManager.Instance.Refresh();
        return await DataProcessManager.RenewBalance(limit);
    }

    /// <summary>
    /// Whether the player is logged in. A restart of the game removes the player first, and their managers a little later. Before the next
    /// log-in, the server would still answer for the last player, and the next one would see that player's items.
    /// </summary>
    private bool IsHere => !IsDestroyed && ExternalCommunicationManager.Instance.TokenIsSet && m_Player == UserManager.Instance.Information;
}
