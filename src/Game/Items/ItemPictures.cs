using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Items;

internal static class ItemPictures
{
    extension(ItemData item)
    {
        /// <summary>The name of the item's picture. Items that this version of the game doesn't know look like a gift.</summary>
        public string Drawing => DownloadManager.DrawingOf(item.ImageUrl, "icons/gift");

        /// <summary>
        /// What the item is for, such as "25 points for your whole club". Not every server describes chests and packs of cards to players.
        /// </summary>
        public Text About => item.Type switch
        {
            ItemTypes.CHEST => Text.Key(item.HoldsOnlySurprises && item.LanguageKeyDescription.Length > 0
                ? item.LanguageKeyDescription : "ITEM_UNLOCK_TEXT"),
            ItemTypes.CARD_PACK => Text.Key("INFO_CARD_PACK"),
            _ => item.Fill(item.Description),
        };

        /// <summary>What an offer says about the item. May be empty.</summary>
        public Text AboutInOffers => item.Fill(item.PromoDescription);

        private bool HoldsOnlySurprises => item.ChestRewards.All(static prize => prize.Type == Prize.RANDOM);

        private Text Fill(string key) => Text.Key(key, ("AMOUNT", Amounts.Written(item.Amount)));
    }
}
