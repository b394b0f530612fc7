using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.FreeBonus;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Bailout;

public static class BailoutExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("BailoutPopup", static () =>
            {
                UserManager.Instance.Information = new UserInformation { Level = 27, Chips = 128_350 };
                return new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } };
            },
            new ExhibitState("Broke", static node => Show(node, 0)),
            new ExhibitState("Free chips", static node =>
            {
                FreeBonusExhibits.SetUp(0, 0);
                Show(node, 437);
            }),
            new ExhibitState("Free chips and a game", static node =>
            {
                FreeBonusExhibits.SetUp(0, 0);
                LobbyExhibits.Offer();
                Destinations.Add(MissionGroupType.CashGame.Destination, static () => { });
                Show(node, 437);
            })),
    ];

    /// <param name="wait">Seconds until the player can claim the chips.</param>
    private static void Show(Node node, int wait)
    {
        FreeCurrencyManager.Instance.BailoutCooldownTime = TimeManager.Instance.GetLongServerTimeSeconds() + wait;
        ((PopupLayer)node.Children[1]).Show(new BailoutOffer(5_000));
    }
}
