using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.FreeBonus;

public static class FreeBonusExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("FreeChipsPopup", static () => LobbyExhibits.With([]),
            new ExhibitState("Ready", static node => Show(node, 0, 22_365)),
            new ExhibitState("Cooling", static node => Show(node, 14_300, 22_365))),
        new("FreeBonusHUDButton", static () =>
        {
            SetUp(0, 0);
            return LobbyExhibits.With([.. new FreeBonusFeature().InLobby]);
        }),
    ];

    private static void Show(Node node, int chips, int money)
    {
        SetUp(chips, money);
        node.Find<PopupLayer>().Single().Show<FreeChipsPopup>();
    }

    internal static void SetUp(int chips, int money)
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        FreeBonusManager.Instance.Apply(new()
        {
            Bonuses = [new() { EndTime = now + chips, Reward = new() { Chips = 5_000 } }, new() { EndTime = now + money, Reward = new() { Gold = 64 } }],
        });
    }
}
