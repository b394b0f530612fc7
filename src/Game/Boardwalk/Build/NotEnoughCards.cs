using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>Tells a player who has too few street cards where to get more, with a button that leads there.</summary>
internal static class NotEnoughCards
{
    private static MissionCollectionManager Missions => MissionCollectionManager.Instance;

    public static void Show()
    {
        var title = Text.Key("NOT_ENOUGH_CARDS_TITLE");
        PopupManager.Instance.Show(Closed is { } closed
            ? new MessagePopupParams
            {
                Title = title,
                Message = Text.Key("NOT_ENOUGH_CARDS_INVENTORY"),
                ButtonText = Text.Key("OPEN_INVENTORY"),
                ButtonAction = () =>
                {
                    PopupManager.Instance.Show(new Belongings(closed));
                    TipManager.Instance.ShowTip(TipId.NotEnoughCardsInventory, force: true);
                },
                ShowCloseButton = true,
            }
            : new MessagePopupParams
            {
                Title = title,
                Message = Text.Key(Hint),
                ButtonText = Text.Key("OPEN_MISSIONS"),
                ButtonAction = static () =>
                {
                    var list = Missions.Usual;
                    PopupManager.Instance.Show(new MissionBoard(list));
                    // Mr Halvestra's advice is about the daily and weekly missions only.
                    if (list is PeriodicMissionController) TipManager.Instance.ShowTip(TipId.NotEnoughCardsMissions, force: true);
                },
                ShowCloseButton = true,
            });
    }

    /// <summary>A pack, or else a chest, that the player hasn't opened yet and that may contain cards.</summary>
    private static ItemData? Closed => CardPacks.Owned is [var pack, ..]
        ? pack
        : InventoryManager.Instance.InventoryList.FirstOrDefault(static item => item.Type == ItemTypes.CHEST);

    private static string Hint =>
        Missions.Controllers.Any(static list => list.IsShown && list.ClaimableCount > 0) ? "NOT_ENOUGH_CARDS_UNCLAIMED_MISSIONS"
        : Missions.Daily.HasReward || Missions.Weekly.HasReward ? "NOT_ENOUGH_CARDS_UNCLAIMED_CHESTS"
        : "NOT_ENOUGH_CARDS_MISSIONS";
}
