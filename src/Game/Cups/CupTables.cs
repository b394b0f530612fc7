using Quillfern.Game.Friends;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Cups;

/// <summary>Adds a <see cref="Cup"/> to every table where players compete for one, and passes on the server's commands about it.</summary>
public sealed class CupTables : PlayerManager<CupTables>
{
    protected override void OnCreate()
    {
        Hear(GamesControllerEvents.OnGameStarted, Equip);
        Hear(HubEvents.OnCupWanted, static (table, buyIn) => CupOffers.Join(table, buyIn));
        Hear(GameInvites.Instance.CupWanted, CupOffers.Join);
        Pass<WaitStartStartedData>(TournamentCommands.ON_WAIT_START_STARTED, static (cup, start) => cup.CountDown(start.countdownTime), atOnce: true);
        Pass<WaitStartEndedData>(TournamentCommands.ON_WAIT_START_ENDED, static (cup, end) => cup.EndCountdown(end.cancelled), atOnce: true);
        Pass<RaiseBlindsData>(TournamentCommands.ON_BLINDS_RAISED, static (cup, blinds) => cup.RaiseBlinds(blinds));
        Pass<PrizeBookedData>(TournamentCommands.ON_PRIZE_BOOKED, static (cup, booked) => cup.Hold(booked.prize), atOnce: true);
        Pass<SitNGoResultData>(TournamentCommands.ON_SIT_N_GO_RESULT, static (cup, result) => cup.Hold(result.prize), atOnce: true);
        Pass<SpinAndPlaySpinData>(TournamentCommands.ON_SPIN_AND_PLAY_RESULT, static (cup, result) => cup.Hold(result.prize), atOnce: true);
        Pass<SitNGoResultData>(TournamentCommands.ON_SIT_N_GO_RESULT, static (cup, result) => cup.End(result));
        Pass<SpinAndPlaySpinData>(TournamentCommands.ON_SPIN_AND_PLAY_SPIN, static (cup, drawn) => cup.Spin(drawn));
        Pass<SpinAndPlaySpinData>(TournamentCommands.ON_SPIN_AND_PLAY_RESULT, static (cup, result) => cup.End(result));
    }

    private static void Pass<T>(string command, Action<Cup, T> take, bool atOnce = false) where T : SocketRecord, new() =>
        GamesController.Instance.Listen<T>(command, (game, data) =>
        {
            if (game.GetComponent<Cup>() is { } cup) take(cup, data);
        }, atOnce);

    private static void Equip(BaseGame game)
    {
        if (game is PokerGame { Tournament: { IsKnockout: true, IsTutorial: false } } table)
            table.AddComponent(new Cup(table, table.Popups));
    }
}
