using Quillfern.Engine;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Social;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.LuckyDice;

/// <summary>
/// Requests rolls from the server, which has decided and paid when its answer arrives. A request that is repeated after a lost answer
/// brings the same roll.
/// </summary>
public sealed class LuckyDiceManager : SideGameManager<LuckyDiceManager>
{
    private const string HAS_ROLLED = "luckyDiceHasRolledSaveKey";

    public LuckyDiceManager() : base("luckyDiceShownSaveKey", static last => last.LuckyDice) => Game = new DiceGame(this);

    public DiceGame Game { get; }

    /// <summary>The rules of the dice. Null until the server has sent them.</summary>
    public LuckyDiceConfig? Config { get; private set; }

    /// <summary>Whether the server has sent the rules and is connected.</summary>
    public bool IsReachable => Config is not null && SocialLayerManager.Instance.IsUserConnectedToZone;

    /// <summary>
    /// The level from which on the player can roll. Known even before the rules have arrived, so that the game can announce what a new
    /// level opens.
    /// </summary>
    public int StartingLevel => Config?.startingLevel ?? DataPairManager.Instance.GetInt(LuckyDiceSettings.LEVEL, 0);

    public override bool IsLocked => UserManager.Instance.Information.Level < (Config?.startingLevel ?? int.MaxValue);

    /// <summary>The chips that the player can lay for free at their level.</summary>
    public FreeRollLevel? FreeRollLevelInfo =>
        Config?.freeRollLevels.Where(static one => one.level <= UserManager.Instance.Information.Level).MaxBy(static one => one.level)
            ?? Config?.freeRollLevels.MinBy(static one => one.level);

    public bool FreeRollAvailable =>
        !IsLocked && FreeRollLevelInfo is not null && Config!.userFreeRollCooldown <= TimeManager.Instance.GetLongServerTimeSeconds();

    public override IReadOnlyList<long> Stakes => Config?.betOptions ?? [];

    /// <summary>Until the player has rolled once, a larger number applies, so that the recommended stake is smaller.</summary>
    protected override float BetFactor =>
        (SaveAndLoadProxy.Instance.LoadBool(HAS_ROLLED) ? Config?.betFactor : Config?.betFactorFirstSession) ?? 1;

    /// <summary>
    /// Requests a roll. Returns null if there is no connection, or no answer came in time. In that case, the server may have rolled all the
    /// same. The player gets the missing answer only if they roll with the same bet again before the connection is replaced.
    /// </summary>
    public async Task<LuckyDiceRoll?> Roll(IEnumerable<LuckyDiceBet> bets, bool isFree)
    {
        var answers = await SocialLayerManager.Instance.Ask(
            LuckyDiceCommands.ROLL, new RollLuckyDice { bets = [.. bets], freeRoll = isFree }, lapses: true, answer: LuckyDiceCommands.ROLLED);
        var roll = answers?.Find<LuckyDiceRoll>(LuckyDiceCommands.ROLLED);
        // If the server has refused the roll, its rules may have changed.
        if (roll is not { success: true } && !IsDestroyed) Ask();
        return roll;
    }

    internal void Apply(LuckyDiceConfig data)
    {
        if (data is { success: true, betOptions.Count: > 0 }) Config = data;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Hear(SocialLayerManager.Instance.Joined, Ask);
        Hear(Stage.Current.Scenes.Loaded, StopInLobby);
        SocialLayerManager.Instance.Listen<LuckyDiceConfig>(LuckyDiceCommands.INIT, Apply);
        SocialLayerManager.Instance.Listen<LuckyDiceRoll>(LuckyDiceCommands.ROLLED, roll =>
        {
            if (roll.success) NoteRoll(roll);
            if (roll.isFreeRoll || roll.freeRollCooldownEndTime > 0) Config?.userFreeRollCooldown = roll.freeRollCooldownEndTime;
        });
    }

    /// <summary>
    /// Records that the player has rolled. If that was their first roll, and free, they haven't chosen a stake yet, and the usual one is
    /// recommended from now on.
    /// </summary>
    private void NoteRoll(LuckyDiceRoll roll)
    {
        var isFirst = !SaveAndLoadProxy.Instance.LoadBool(HAS_ROLLED);
        SaveAndLoadProxy.Instance.SaveBool(HAS_ROLLED, true);
        if (isFirst && roll.isFreeRoll) Stake = GetRecommendedBet();
    }

    /// <summary>Ends a series when the player leaves the last table, if the lobby has no dice.</summary>
    private void StopInLobby(string scene)
    {
        if (scene == SceneNames.MAIN_SCENE && !SideGamesFeature.IsInLobby) Game.Stop();
    }

    /// <summary>Requests the rules. The answer also brings the player's balance up to date.</summary>
    private static void Ask() => SocialLayerManager.Instance.Send(LuckyDiceCommands.INITIATE);
}
