/*
 * Supplies the gallery with the vault's popups and lobby button in various states, filled with
 * made-up data. An exhibit's factory or state first writes to the shared managers through SetUp or
 * Apply, and then builds or changes what is seen. Since those managers are singletons, the data of
 * one exhibit remains until another overwrites it.
 */
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Items;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

public static class VaultExhibits
{
    /// <summary>
    /// The list is built once, but its lambdas run only when an exhibit or a state is chosen, so
    /// reading the list changes no manager. The "Gain" state raises an event alone and applies
    /// nothing to VaultManager.
    /// </summary>
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("VaultPopup", static () => With(38_250, 1, 1),
            new ExhibitState("Empty", static node => Replace(node, With(0, 1, 1))),
            new ExhibitState("Full", static node => Replace(node, With(50_000, 0, 2))),
            new ExhibitState("Little", static node => Replace(node, With(1_250, 1, 1))),
            new ExhibitState("Winter", static node => Replace(node, With(38_250, 1, 1, VaultThemes.WINTER))),
            new ExhibitState("Harvest", static node => Replace(node, With(38_250, 1, 2, VaultThemes.HARVEST))),
            new ExhibitState("Menu", static node => node.AddComponent(new RunOnStart(() => node.Find<MenuButton>().Single().Open()))),
            new ExhibitState("Turning", static node => Play(node)),
            new ExhibitState("Open", static node => Play(node).Door.TurnByItself())),
        new("VaultLevelUpPopup", static () => LobbyExhibits.With([]),
            new ExhibitState("Level 3", static node =>
            {
                VaultManager.Instance.Apply(new() { MaxValue = 200_000, Level = 3 });
                // Single throws unless the lobby contains exactly one popup layer.
                node.Find<PopupLayer>().Single().Show<VaultLevelUpPopup>();
            })),
        new("VaultHUDButton", static () =>
        {
            SetUp(38_250, 1, 2);
            return LobbyExhibits.With([new VaultHUDButton(152) { Place = HudPlace.Bank }]);
        },
            new ExhibitState("Gain", static _ => VaultEvents.OnVaultAmountUpdated.Raise(12_500)),
            new ExhibitState("Winter", static _ => SetUp(38_250, 1, 1, VaultThemes.WINTER)),
            new ExhibitState("Harvest", static _ => SetUp(38_250, 1, 2, VaultThemes.HARVEST))),
    ];

    /// <summary>
    /// The data must be in place before the room is constructed. As an argument of Replace, this
    /// runs before the old content is cleared.
    /// </summary>
    private static VaultRoom With(long value, int keys, int times, string theme = "")
    {
        SetUp(value, keys, times, theme);
        return new VaultRoom(static () => { });
    }

    private static void SetUp(long value, int keys, int times, string theme = "")
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        var weekend = new GameEventsResult();
        // The event began a minute ago by the server's clock and is therefore running. With times
        // at 1 no multiplier event is added, and an empty theme likewise adds none.
        if (times > 1) weekend.Events[GameEventKinds.VAULT_MULTIPLIER] = [new() { StartDate = now - 60, EndDate = now + 100_000, Multiplier = times }];
        if (theme.Length > 0) weekend.Events[GameEventKinds.VAULT_THEME] = [new() { StartDate = now - 60, EndDate = now + 100_000, Theme = theme }];
        GameEventsManager.Instance.Apply(weekend);
        InventoryManager.Instance.Apply(new ItemsResult { Inventory = [new() { ItemId = ItemIds.VAULT_KEY, Amount = keys }] });
        // The key's id is the one put into the inventory above, so those keys belong to this
        // vault. With 38,250 of 50,000 chips it is 76.5% full.
        VaultManager.Instance.Apply(new() { CurrentValue = value, MaxValue = 50_000, Level = 2, ItemID = ItemIds.VAULT_KEY });
    }

    private static void Replace(Node node, Node by)
    {
        node.Clear();
        node.Add(by);
    }

    /// <summary>
    /// Works only on a node that is itself a VaultRoom; any other makes the cast throw. The room is
    /// returned so that the "Open" state can then turn the door's handle.
    /// </summary>
    private static VaultRoom Play(Node node)
    {
        var room = (VaultRoom)node;
        room.Turn(Reward.Preview(Prize.Chips(38_250)));
        return room;
    }
}
