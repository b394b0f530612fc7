namespace Quillfern.Server.Members;

/// <summary>Recognises names that mix scripts to look like a name in Latin letters. Names in a single script aren't changed.</summary>
internal static class LookAlikes
{
    private const string LETTERS = "АВЕЅІЈКМНОРСТУХаеѕіјкморстухһԛԝвн" + "ΑΒΕΖΗΙΚΜΝΟΡΤΥΧαεικνορτυχγ";
    private const string LATIN = "ABESIJKMHOPCTYXaesijkmopctyxhqwbh" + "ABEZHIKMNOPTYXaeikvoptuxy";

    /// <summary>Returns the name with Latin letters instead of letters that only look like them, if the name mixes scripts.</summary>
    public static string Read(string name) => name.Where(char.IsLetter).Select(ScriptOf).Distinct().Count() < 2 ? name
        : string.Concat(name.Select(static letter => LETTERS.IndexOf(letter) is >= 0 and var at ? LATIN[at] : letter));

    private static int ScriptOf(char letter) => letter switch
    {
        >= '\u0370' and < '\u0400' => 1,
        >= '\u0400' and < '\u0530' => 2,
        _ => 0,
    };
}
