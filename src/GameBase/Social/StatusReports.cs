using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Social;

namespace Quillfern.GameBase.Social;

/// <summary>Tells the social server when the player's name, level or chips have changed, and where they sit, for their friends and club.</summary>
public sealed class StatusReports : PlayerManager<StatusReports>
{
    /// <summary>The tables where the player has a seat.</summary>
    private readonly HashSet<BaseGame> m_Seated = [];

    protected override void OnCreate()
    {
        Hear(UserEvents.OnNameChanged, static (player, _) =>
        {
            if (UserManager.Instance.IsUser(player)) ReportMember(isName: true);
        });
        HearAny(UserEvents.OnLevelChanged, static () => ReportMember(isName: false));
        Hear(GamesControllerEvents.OnGameStarted, game =>
        {
            game.Table.Events.OnUsersUpdated.Add(() => ReportSeat(game));
            // A player who looks at the result of a cup has no seat there any more.
            game.Table.Events.OnOver.Add(() => ReportEnd(game));
        });
        Hear(GamesControllerEvents.OnGameRemoved, ReportEnd);
    }

    private static void ReportMember(bool isName) =>
        SocialLayerManager.Instance.Send(SocialCommands.UPDATE_MEMBER, new UpdateMemberData { updateName = isName });

    private void ReportSeat(BaseGame game)
    {
        // The table's events still call this after the player has logged out.
        if (IsDestroyed) return;
        if (game.Table.Seats.User is null)
        {
            ReportEnd(game);
            return;
        }
        m_Seated.Add(game);
        if (game.Tournament.Type != TournamentType.Blackjack) SocialLayerManager.Instance.Send(SocialCommands.UPDATE_ROOM, new UpdateRoomStatus
        {
            gameId = game.GameId,
            saloonId = game.Tournament.SaloonId,
            seatAvailable = game.Table.Seats.Players.Count < game.Table.Seats.Size,
            action = UpdateRoomStatus.SITS,
        });
    }

    /// <summary>Reports that the player has left their seat, if they had one.</summary>
    private void ReportEnd(BaseGame game)
    {
        if (IsDestroyed || !m_Seated.Remove(game)) return;
        ReportMember(isName: false);
        if (game.Tournament.Type != TournamentType.Blackjack)
            SocialLayerManager.Instance.Send(SocialCommands.UPDATE_ROOM, new UpdateRoomStatus { gameId = game.GameId, action = UpdateRoomStatus.HAS_LEFT });
    }
}
