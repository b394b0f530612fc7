namespace Quillfern.Game.Purchases;

/// <summary>Knows the countries in which nothing may be sold. Customers whose country the store doesn't name can buy.</summary>
public static class PaymentByCountryCodeChecker
{
    private static readonly HashSet<string> m_UnsupportedCountries = ["SY", "IR", "KP", "CU", "LB", "SYR", "IRN", "PRK", "CUB", "LBN"];

    public static bool IsSupportedCountry(string storefront) => !m_UnsupportedCountries.Contains(storefront.ToUpperInvariant());
}
