using Quillfern.Engine;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

internal static class ItemPictures
{
    private const string OWN_ART = "art/";

    extension(ItemData item)
    {
        /// <summary>The name of its drawing. What this version of the game doesn't know comes wrapped as a gift.</summary>
        public string Drawing =>
            item.ImageUrl.StartsWith(OWN_ART, StringComparison.Ordinal) && Stage.Current.Host.Pictures.Has(item.ImageUrl[OWN_ART.Length..])
                ? item.ImageUrl[OWN_ART.Length..]
                : "icons/gift";
    }
}
