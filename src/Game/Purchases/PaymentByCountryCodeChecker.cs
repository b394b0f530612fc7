namespace Quillfern.Game.Purchases;

/// <summary>Countries into which nothing may be sold. A store that doesn't tell where its customer is at home sells to him.</summary>
public static class PaymentByCountryCodeChecker
{
    private static readonly HashSet<string> m_UnsupportedCountries = ["SY", "IR", "KP", "CU", "LB", "SYR", "IRN", "PRK", "CUB", "LBN"];

    public static bool IsSupportedCountry(string storefront) => !m_UnsupportedCountries.Contains(storefront.ToUpperInvariant());
}
