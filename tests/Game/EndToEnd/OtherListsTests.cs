using Quillfern.Game.Shop;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class OtherListsTests : GameTest
{
    [Theory]
    // The server has six blackjack tables. The game leaves out two of them, which have too many seats.
    [InlineData(true, 15, 4, 13)]
    [InlineData(false, 1, 1, 1)]
    public void A_server_can_offer_more_or_less_than_ours(bool isLonger, int cashTables, int blackjackTables, int packs)
    {
        _ = new OtherLists(Server, isLonger);
        StartGame();
        SignIn();
        Assert.Equal(cashTables, TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).Count());
        Assert.Equal(blackjackTables, TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack).Count());
        Until(static () => ShopManager.Instance.IsShopReady, "the shop", 20);
        Assert.Equal(packs, ShopManager.Instance.GetProductList(ShopProductCurrencyType.Chips).Count);
    }
}
