using Quillfern.Engine.Gallery;
using Quillfern.Game.Notices;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.LuckyDice;

public static class LuckyDiceExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("LuckyDicePopup", static () => LobbyExhibits.With([]),
            State("Betting", 3_000, static screen =>
            {
                foreach (var (sign, chip) in (ReadOnlySpan<(int, long)>)[(2, 1_000), (2, 1_000), (2, 1_000), (3, 1_000), (0, 200), (0, 200)])
                    screen.Find<DiceArea>().ElementAt(sign).Lay(chip);
            }),
            State("Free roll", 0, static _ => { }),
            State("Thrown", 3_000, static screen => screen.Run(screen.Find<DiceTray>().Single().Throw([2, 5, 2]))),
            State("Won", 3_000, static screen =>
            {
                foreach (var sign in (ReadOnlySpan<int>)[2, 5]) screen.Find<DiceArea>().ElementAt(sign).Lay(1_000);
                screen.Find<RollShow>().Single().ShowLast(new()
                {
                    rolls = [2, 5, 2],
                    winnings = [new() { index = 2, winAmount = 4_000 }, new() { index = 5, winAmount = 2_000 }],
                });
            }),
            State("Locked", 3_000, static _ => { }, level: 99),
            new ExhibitState("Lost connection", static lobby => lobby.Add(new NotificationToast(DiceGame.LostConnection)))),
    ];

    private static ExhibitState State(string name, int wait, Action<DiceScreen> play, int level = 2) => new(name, node =>
    {
        LuckyDiceManager.Instance.Apply(new()
        {
            startingLevel = level,
            betOptions = [200, 1_000, 5_000, 20_000, 100_000, 500_000],
            betFactor = 1_000,
            betFactorFirstSession = 1_000,
            autoplayOptions = [50, 25, 10, 5],
            freeRollLevels = [new() { level = 1, chipsAmount = 3, chipsValue = 1_000 }],
            userFreeRollCooldown = TimeManager.Instance.GetLongServerTimeSeconds() + wait,
        });
        // The previous exhibit may have left chips on the table.
        LuckyDiceManager.Instance.Game.Save([], isFree: false);
        // The rules would cover the table at the first visit.
        (LuckyDiceManager.Instance.Stake, LuckyDiceManager.Instance.HasBeenShown) = (0, true);
        var popups = node.Find<PopupLayer>().Single();
        popups.Show<LuckyDicePopup>();
        popups.AddComponent(new RunOnStart(() => play(popups.Find<DiceScreen>().Single())));
    });
}
