using Quillfern.Engine.Ui;
using Quillfern.Game.Net.Pictures;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

internal static class ItemPictures
{
    extension(ItemData item)
    {
        /// <summary>The name of the item's picture. Items that this version of the game doesn't know look like a gift.</summary>
        public string Drawing => DownloadManager.DrawingOf(item.ImageUrl, "icons/gift");

        /// <summary>What the item is for, such as "25 points for your whole club".</summary>
        public Text About => Text.Key(item.Description, ("AMOUNT", Amounts.Written(item.Amount)));
    }
}
