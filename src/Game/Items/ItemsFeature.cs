using Quillfern.Game.Net.Http;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Items;

public sealed class ItemsFeature : Feature
{
    public override void Begin()
    {
        _ = TagManager.Instance;
        _ = ItemManager.Instance;
        _ = InventoryManager.Instance;
        _ = AvatarManager.Instance;
    }

    public override ErrorBox? WordsFor(ErrorMessageObject error) => error.MessageCode switch
    {
        911 => new("CONSUME_ITEM_FAILED_TITLE", "CONSUME_ITEM_FAILED_MESSAGE"),
        _ => null,
    };
}
