using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Items;
using Quillfern.Game.Missions;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>Says where cards come from, and leads there.</summary>
internal static class NotEnoughCards
{
    public static void Tell()
    {
        var title = Text.Key("NOT_ENOUGH_CARDS_TITLE");
        PopupManager.Instance.Show(CardPacks.Owned is [var pack, ..]
            ? new MessagePopupParams
            {
                Title = title,
                Message = Text.Key("NOT_ENOUGH_CARDS_INVENTORY"),
                ButtonText = Text.Key("OPEN_INVENTORY"),
                ButtonAction = () => PopupManager.Instance.Show(new Belongings(pack)),
                ShowCloseButton = true,
            }
            : new MessagePopupParams { Title = title, Message = Text.Key("NOT_ENOUGH_CARDS_MISSIONS"), ButtonText = Text.Key("OPEN_MISSIONS"), ButtonAction = static () => PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily)), ShowCloseButton = true });
    }
}
