using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.Protocol.Boardwalk;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Boardwalk;

/// <summary>The rolling party, an event during which some tiles pay more and the free dice are ready sooner.</summary>
public sealed class RollingParty : PlayerManager<RollingParty>
{
    /// <summary>The current party. Null while there is none.</summary>
    public GameEvent? Running { get; private set; }

    /// <summary>Returns by how much the party multiplies what a tile pays. 1 for tiles that pay as usual.</summary>
    public double FactorOf(BoardwalkTileData tile) => Running?.Data is { } party && IsMeant(party, tile) ? Math.Max(1, party.ChipsMultiplier) : 1;

    /// <summary>
    /// Returns the server seconds from which the next free roll is possible. That is before <see cref="BoardwalkData.NextDiceRoll"/> if the
    /// party's shorter pause ends while the party still runs.
    /// </summary>
    public long NextThrow(BoardwalkData board)
    {
        if (Running is not { Data: var party } || board.DiceRollUsed == 0) return board.NextDiceRoll;
        var sooner = board.DiceRollUsed + party.CooldownSeconds;
        return sooner < party.EndDate ? Math.Min(sooner, board.NextDiceRoll) : board.NextDiceRoll;
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameEventsLoaded, Look);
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
