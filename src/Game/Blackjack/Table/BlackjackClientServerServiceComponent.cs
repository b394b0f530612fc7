using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Net.Socket;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Blackjack.Table;

/// <summary>The connection of one blackjack table. It sends the player's requests.</summary>
public sealed class BlackjackClientServerServiceComponent : TableClientServerServiceComponent
{
    public BlackjackClientServerServiceComponent() => Zone = BlackjackCommands.ZONE;

    protected override string RebuyAnswer => TableCommands.ON_AUTO_TOPOFF;

    public override void SendReady(long buyin, string locationName, string locationUid, string templateId, bool autoTopoff)
    {
        var ready = new ReadyToPlay
        {
            Buyin = buyin,
            LocationName = locationName,
            LocationUid = locationUid,
            TemplateId = templateId,
            AutoTopoff = autoTopoff,
            ClientVersion = ApplicationManager.Instance.Config.BuildVersion,
        };
        SendAtOnce(ready.ToSocketObject(), TableRequest.READY_TO_PLAY);
    }

    /// <param name="handId">The hand for which the player acts. -1 for a bet.</param>
    public void ProcessAction(string action, int handId, long betAmount) => SendRequest(
        new BlackjackActionRequest { Action = action, HandId = handId, BetAmount = betAmount }.ToSocketObject(), BlackjackRequest.PROCESS_ACTION);

    /// <summary>Asks to leave the table. If the player has a bet there, the server asks them to confirm it.</summary>
    public void RequestExitBlackjack() => SendRequest([], BlackjackRequest.EXIT);

    public override void RequestToLeave() => SendRequest([], BlackjackRequest.EXIT_NOW);
}
