using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Loading;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

/// <summary>The player's board, and what he asks of it. The server decides and pays; what is seen of that only follows.</summary>
public sealed class BoardwalkManager : PlayerManager<BoardwalkManager>
{
    /// <summary>Null until it is known, and when there is none.</summary>
    public BoardwalkData? BoardwalkData { get; private set; }

    /// <summary>Seconds until the next free throw, by the server's clock.</summary>
    public double TimeUntilClaim => (BoardwalkData?.NextDiceRoll ?? 0) - TimeManager.Instance.GetServerTimeSeconds();

    /// <summary>A throw is on its way, or being played.</summary>
    public bool DoingDiceRoll { get; private set; }

    public bool CanRollDice => BoardwalkData is not null && !DoingDiceRoll && TimeUntilClaim <= 0;

    /// <summary>The player's piece, also when he has never chosen one.</summary>
    public Picture Token => Stage.Current.Host.Pictures[ItemManager.Instance.GetItemData(BoardwalkData?.TokenID ?? 0)?.Drawing ?? "tokens/boot"];

    /// <summary>Throws the free dice. However the request ends, the board is free again in the end.</summary>
    public async Task DoDiceRoll()
    {
        if (!CanRollDice) return;
        Lock(true);
        var reply = await ExternalCommunicationManager.Instance.Ask(new ThrowDice());
        if (IsDestroyed) return;
        if (reply.IsResult(out var thrown)) BoardwalkData!.UpdateDataAfterRoll(thrown);
        if (thrown is { Success: true, Rolls.Count: > 0 } && BoardwalkEvents.OnStartDiceRoll is not null)
        {
            BoardwalkEvents.OnStartDiceRoll.Raise(thrown);
            return;
        }
        EndRoll();
        // A refusal and a lost line have their own words; without a view nobody misses the dice.
        if (reply.Kind is ReplyKind.Empty || thrown is { Success: false })
            PopupManager.Instance.Show(new MessagePopupParams { Title = Text.Key("DICE_ROLL_FAILED"), Message = Text.Key("DICE_ROLL_FAILED_TEXT") });
    }

    /// <summary>Everything of a throw has been played, or never will be.</summary>
    public void EndRoll()
    {
        if (DoingDiceRoll) Lock(false);
    }

    internal void Take(BoardwalkData? data)
    {
        BoardwalkData = data;
        BoardwalkEvents.OnDataProcessed.Raise();
    }

    protected override void OnCreate() => LoadEvents.OnGameDataRead += Load;
    protected override void OnDestroy() => LoadEvents.OnGameDataRead -= Load;

    private void Load(GameData data) => Take(BoardwalkData.Read(data.All));

    private void Lock(bool isLocked)
    {
        DoingDiceRoll = isLocked;
        BoardwalkEvents.OnLockBoardStateChanged.Raise(isLocked);
    }
}
