using Quillfern.Game.Calendar;
using Quillfern.Game.Core;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Boardwalk;

/// <summary>While one goes on, some tiles pay more, and the dice are ready sooner.</summary>
public sealed class RollingParty : PlayerManager<RollingParty>
{
    /// <summary>Null on most days.</summary>
    public GameEvent? Running { get; private set; }

    /// <summary>By how much more a tile pays now.</summary>
    public int FactorOf(BoardwalkTileData tile) => Running?.Data is { } party && IsMeant(party, tile) ? Math.Max(1, party.ChipsMultiplier) : 1;

    /// <summary>Server seconds from which the free dice may be thrown.</summary>
    public long NextThrow(BoardwalkData board) =>
        Running is { } party && board.DiceRollUsed > 0 ? Math.Min(board.NextDiceRoll, board.DiceRollUsed + party.Data.CooldownSeconds) : board.NextDiceRoll;

    protected override void OnCreate()
    {
        Hear(GameEventsEvents.OnGameEventsLoaded, Look);
        Hear(GameEventsEvents.OnGameEventUpdated, Refresh);
        Look();
    }

    private static bool IsMeant(GameEventData party, BoardwalkTileData tile) =>
        BoardwalkConverter.ConvertTileType(party.TileType) == tile.Type && BoardwalkConverter.ConvertTileColor(party.StreetColor) == tile.Color;

    private void Refresh(GameEvent updated)
    {
        if (updated.Kind == GameEventKinds.ROLLING_PARTY) Look();
    }

    private void Look()
    {
        var running = GameEventsManager.Instance.GetEvents(GameEventKinds.ROLLING_PARTY).FirstOrDefault(static party => party.State == GameEventState.Active);
        if (running == Running) return;
        Running = running;
        BoardwalkEvents.OnDataProcessed.Raise();
    }
}
