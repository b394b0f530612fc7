using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Feedback;
using Quillfern.Game.GiftCalendar;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Vault;
using Quillfern.GameBase;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Levels;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Cheats;

public enum CheatCategory
{
    General,
    Hub,
    Poker,
}

/// <summary>
/// A tool with which developers can see or try something immediately. It gives the player nothing that the server wouldn't give them
/// anyway. <paramref name="IsOn"/> is null for tools that can't be switched on and off.
/// </summary>
public sealed record Cheat(string Name, CheatCategory Category, Action Action, Func<bool>? IsOn = null)
{
    public static IReadOnlyList<Cheat> All { get; } =
    [
        new("Open Event Calendar", CheatCategory.General, static () => PopupManager.Instance.Show<EventCalendarPopup>()),
        new("Show Debug", CheatCategory.General, DebugLogWindow.Toggle, static () => DebugLogWindow.IsShown),
        new("Toggle Vault Debug", CheatCategory.General,
            static () => VaultManager.Instance.ShowDebugWindow = !VaultManager.Instance.ShowDebugWindow,
            static () => VaultManager.Instance.ShowDebugWindow),
        new("Open Cashgame Popup", CheatCategory.General, static () => PopupManager.Instance.Show(new CashGameChoice())),
        new(
            "100k Chips Purchase Successful",
            CheatCategory.General,
            static () => PopupManager.Instance.Show(new Reward(RewardType.Chips, "Purchase successful", 100_000))),
        new(
            "5k HMoney Purchase Successful",
            CheatCategory.General,
            static () => PopupManager.Instance.Show(new Reward(RewardType.HalvestraMoney, "Purchase successful", 5_000))),
        new("Local Notification in 10 sec", CheatCategory.General, static () => _ = Remind()),
        new(
            "Firework",
            CheatCategory.General,
            static () => FireworkManager.Instance.PlayFirework(new Vector2(Random.Shared.Next(-640, 640), Random.Shared.Next(-300, 400)), inRings: false)),
        new(
            "Firework New",
            CheatCategory.General,
            static () => FireworkManager.Instance.PlayFirework(new Vector2(Random.Shared.Next(-640, 640), Random.Shared.Next(-300, 400)))),
        new("Five Fireworks", CheatCategory.General, static () => FireworkManager.Instance.Celebrate(5)),
        new("Open Feedback Popup", CheatCategory.General, static () =>
        {
            PopupManager.Instance.Show<FeedbackPopup>();
            PopupManager.Instance.Hide<CheatPopup>();
        }),
        new("Missions", CheatCategory.General, static () => PopupManager.Instance.Show<MissionCollectionDebug>()),
        new("Gift Train", CheatCategory.General, static () => PopupManager.Instance.Show<RollingOffersDebug>()),
        new("Wheel", CheatCategory.General, static () => PopupManager.Instance.Show<WheelTest>()),
        new("New Particles", CheatCategory.General, static () =>
        {
            string[] pictures = ["icons/star", "icons/league_points", "icons/club"];
            for (var i = 0; i < pictures.Length; i++)
                FlyingReward.Throw(FireworkManager.Instance.Node, pictures[i], 90, default, new Vector2((i - 1) * 500, 420), 10);
        }),
        new("Particle Test", CheatCategory.General, static () =>
        {
            var over = FireworkManager.Instance.Node;
            FlyingReward.Throw(over, "icons/star", 90, default, new Vector2(0, 420), 1);
            var amount = new Label("+10,000", TextLook.Gold, 48) { Y = -80 };
            over.Add(amount);
            amount.TweenY(340, 1, Ease.InBack).OnComplete(amount.Destroy);
        }),
        new("Get Game Events", CheatCategory.General, static () => _ = AskForEvents()),
        new("Unlock a Cup", CheatCategory.Hub, static () =>
        {
            TournamentManager.Instance.UnlockedTournamentsDuringGameplay.AddRange(
                TournamentManager.Instance.GetTournamentsByType(TournamentType.SitNGo).Take(1));
            PopupManager.Instance.Hide<CheatPopup>();
        }),
        new("Chips", CheatCategory.Poker, static () => PopupManager.Instance.Show<ChipsTest>()),
        new(
            "Auto Play Poker",
            CheatCategory.Poker,
            static () => Session.Instance.AutoPlayPoker = !Session.Instance.AutoPlayPoker,
            static () => Session.Instance.AutoPlayPoker),
        new("Level Up", CheatCategory.Poker, static () =>
            PopupManager.Instance.Show(new LevelUp(GameBase.Core.Player.UserManager.Instance.Information.Level + 1, 0))),
        new("User On Fire", CheatCategory.Poker, static () => Mark(true, PokerPlayerStatusData.ON_FIRE)),
        new("User Chip Leader", CheatCategory.Poker, static () => Mark(true, PokerPlayerStatusData.CHIP_LEADER)),
        new("Remove all Poker States", CheatCategory.Poker, static () => Mark(false, PokerPlayerStatusData.ON_FIRE, PokerPlayerStatusData.CHIP_LEADER)),
    ];

    /// <summary>Marks the player's own seat with a status, in this window only.</summary>
    private static void Mark(bool isOn, params ReadOnlySpan<string> types)
    {
        if (GamesController.Instance.Active is not PokerGame { Table: { Seats.User: { } user } table }) return;
        foreach (var type in types) table.Events.PlayerStatus(new PokerPlayerStatusData { type = type, mode = isOn }, user);
    }

    private static async Task Remind()
    {
        var host = Stage.Current.Host;
        if (!await Waits.WaitForSeconds(10)) return;
        host.ShowNotice("Test Notification!", "This notification was triggered from the cheat popup. You should see some chips beside it.", "icons/chips");
    }

    private static async Task AskForEvents() =>
        Log.Info(await GameEventsManager.Instance.GetGameEvents() ? "The game events have been loaded again." : "The game events haven't come.");
}
