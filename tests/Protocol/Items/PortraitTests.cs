/*
 * Checks the order in which a portrait is picked from the address sent and the chosen item.
 */
using Quillfern.Protocol.Items;

namespace Quillfern.Protocol.Tests.Items;

public class PortraitTests
{
    [Theory]
    [InlineData("art/avatars/avatar_10_cat", 110, "art/avatars/avatar_10_cat")]
    [InlineData("", 110, "item:110")]
    [InlineData("https://photos.example/ada.png", 110, "item:110")]
    [InlineData("https://photos.example/ada.png", -1, "https://photos.example/ada.png")]
    [InlineData("photos.example/ada.png", 0, "https://photos.example/ada.png")]
    [InlineData("", -1, "")]
    public void A_portrait_that_a_player_has_chosen_comes_before_their_photo(string sent, int item, string shown) =>
        Assert.Equal(shown, Portraits.AddressOf(sent, item));
}
