/*
 * Checks how prices are parsed, raised and written, and which players a partly released feature
 * reaches. Each theory passes its rows to a static method; those that depend on the player first
 * replace UserManager's Information.
 */
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class PricesTests : StageTest
{
    /// <summary>
    /// The percentage is added to the price, not divided out: 4.99 at 20 is 5.988, expected as
    /// 5.99, whereas 4.99 / 0.8 would give 6.24. Text without a number yields 0.
    /// </summary>
    [Theory]
    [InlineData("$4.99", 20, "5.99")]
    [InlineData("€ 9,99", 50, "14,99")]
    [InlineData("1,234.56 US$", 20, "1,481.49")]
    [InlineData("US$ 1.234,56", 10, "1.358,49")]
    [InlineData("¥1,200", 30, "1,599")]
    [InlineData("$0.99", 100, "1.99")]
    [InlineData("$1.00", 50, "1.49")]
    [InlineData("$12.50", 20, "15.00")]
    [InlineData("$99.99", 1, "100.99")]
    [InlineData("£9.99", 0, "9.99")]
    [InlineData("$0.49", 20, "0.59")]
    [InlineData("free", 20, "0")]
    public void Prices_before_a_discount(string price, int discount, string before) =>
        EveryCulture.Run(() => Assert.Equal(before, Prices.GetFakeDiscountPrice(price, discount)));

    [Theory]
    [InlineData("EUR", "de", "9,99 €")]
    [InlineData("GBP", "gb", "£9.99")]
    [InlineData("JPY", "us", "JPY 9.99")]
    public void A_price_from_the_server_is_written_as_in_the_players_country(string currency, string country, string price)
    {
        UserManager.Instance.Information = new UserInformation { Country = country };
        // German formatting puts a no-break space before the euro sign, while the rows use
        // ordinary spaces.
        Assert.Equal(price, Prices.Write(9.99, currency).Replace('\u00A0', ' '));
    }

    [Theory]
    [InlineData("EUR", "DE", "de-DE")]
    [InlineData("eur", "de", "de-DE")]
    [InlineData("EUR", "CY", "nl-NL")]
    [InlineData("JPY", "US", "en-US")]
    [InlineData("RSD", "RS", "sr-Latn-RS")]
    [InlineData("USD", "??", "en-US")]
    public void A_price_is_written_as_in_the_players_country(string currency, string country, string culture) =>
        Assert.Equal(culture, Prices.GetRegionName(currency, country));

    /// <summary>
    /// The rows fit a comparison with the id's last two digits: 1,099 gets in at 99 but not at 98.
    /// Zero admits only developers.
    /// </summary>
    [Theory]
    [InlineData(100, 0, false)]
    [InlineData(100, 1, true)]
    [InlineData(1_099, 98, false)]
    [InlineData(1_099, 99, true)]
    public void Features_reach_a_share_of_the_players(long id, int percentage, bool enabled)
    {
        UserManager.Instance.Information = new UserInformation { UserID = id };
        Assert.Equal(enabled, FeatureRollOut.IsFeatureEnabledForUser(percentage));
        UserManager.Instance.Information.Developer = true;
        Assert.True(FeatureRollOut.IsFeatureEnabledForUser(0));
    }
}
