using Quillfern.Engine;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Social;
using Quillfern.Game.Tables;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.CatchingUp;

/// <summary>
/// Asks how the player stands whenever something may have been told in vain: a line was away, or he has left a table before its last word. The
/// managers take what beside the answer is theirs. Nobody waits for it, and what is told meanwhile holds.
/// </summary>
public sealed class CatchUpManager : PlayerManager<CatchUpManager>
{
    private const float PAUSE = 1;

    /// <summary>On a slow line the second try has more time, and all others have most.</summary>
    private static readonly double[] m_Seconds = [4, 8, 20];

    private readonly UserInformation m_Player = UserManager.Instance.Information;
    private readonly Busy m_Asking = new();
    private bool m_IsDue;

    /// <summary>However often it is called meanwhile, the server is asked once more.</summary>
    public async void Ask()
    {
        m_IsDue = true;
        if (!m_Asking.IsOn) await m_Asking.During(AskUntilAnswered);
    }

    protected override void OnCreate()
    {
        Hear(SocialLayerManager.Instance.Joined, Ask);
        SocialLayerManager.Instance.Listen<EmptyRecord>(SocialCommands.ON_STANDING_CHANGED, _ => Ask());
        Hear(GamesControllerEvents.OnGameStarted, game =>
        {
            if (game.MayHaveSeat) game.Table.Events.OnEntered.Add(Ask);
        });
        Hear(GamesControllerEvents.OnGameRemoved, _ => Ask());
        Hear(GamesControllerEvents.OnLeftForGood, Ask);
    }

    private async Task AskUntilAnswered()
    {
        for (var tries = 0; m_IsDue && IsHere; tries++)
        {
            m_IsDue = false;
            var limit = TimeSpan.FromSeconds(m_Seconds[Math.Min(tries, m_Seconds.Length - 1)]);
            if ((await ExternalCommunicationManager.Instance.Ask(new CatchUp(), limit)).IsAnswered) continue;
            m_IsDue = true;
            await Waits.WaitForSeconds(PAUSE);
        }
    }

    /// <summary>A restart of the game forgets the player at once, and his managers a little later.</summary>
    private bool IsHere => !IsDestroyed && m_Player == UserManager.Instance.Information;
}
