using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Missions;
using Quillfern.Game.Reminders;
using Quillfern.Game.SideGames;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.LuckyDice;

/// <summary>A small game in the tent: players bet on symbols and roll three dice.</summary>
public sealed class LuckyDiceFeature : Feature
{
    public override void Begin()
    {
        _ = LuckyDiceManager.Instance;
        var game = SideGame.All["dice"] = new(Text.Key("LUCKY_DICE"), "dice/cup", Open)
        {
            Destination = MissionGroupType.LuckyDice.Destination,
            Colour = "#75D3C2",
            Level = static () => LuckyDiceManager.Instance.StartingLevel,
            Progress = static () => LuckyDiceManager.Instance.Game.Left is > 0 and var left ? (Text)$"{left}×" : default,
            News = static () => LuckyDiceManager.Instance.HasBeenShown && LuckyDiceManager.Instance.FreeRollAvailable
                ? Text.Key("FREE_ROLL_PLATE") : default,
        };
        // The dice are closed while the social connection is down, and until their rules have arrived over it.
        Destinations.Add(game.Destination, () =>
            game.IsOpen && !LuckyDiceManager.Instance.IsReachable ? new(game.Open, Text.Key("CONNECTION_ISSUES")) : game.AsDestination);
        MissionCollectionManager.Instance.DelayReports(
            static () => new Seconds(2.5f), MissionKeywords.PLAY_LUCKY_DICE, MissionKeywords.WIN_LUCKY_DICE, MissionKeywords.WIN_CHIPS_LUCKY_DICE);
    }

    /// <summary>The chips of a free roll can only be bet, so the handout has the amount 0.</summary>
    public override IEnumerable<Handout> ForTheBroke => LuckyDiceManager.Instance.FreeRollAvailable
        ? [new(Text.Key("TO_THE_DICE"), 0, Open) { Gift = Text.Key("FREE_ROLL") }]
        : [];

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor =>
        LuckyDiceManager.Instance is { IsLocked: false, Config: { } dice }
            && TimeManager.Instance.SecondsUntil(dice.userFreeRollCooldown) is > Reminder.NEARLY_READY and var left
            ? [(NotificationType.LuckyDiceFreeRollReady, left)]
            : [];

    public override IReadOnlyList<Exhibit> Exhibits => LuckyDiceExhibits.All;

    private static void Open()
    {
        if (LuckyDiceManager.Instance.IsReachable) PopupManager.Instance.Show<LuckyDicePopup>();
        else TellClosed();
    }

    /// <summary>Tells the player that the dice are closed, because there is no social connection.</summary>
    internal static void TellClosed() => PopupManager.Instance.ShowMessage(Text.Key("LUCKY_DICE"), Text.Key("CHAT_DISABLED_MAINTENANCE"));
}
