// Plays long evenings at the tables. Without arguments, it lists what it can play:
//   dotnet run --project bench/Evening -c Release
using System.Globalization;
using Quillfern.Evening;
using Quillfern.Shared.Play;

// Must come before the arguments are parsed: "0.5" then means half a minute whatever the language
// of the system, and figures are printed with a point.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
switch (args)
{
    case ["windows", .. var rest]:
        // No result of Play is read here. Only an exception keeps the program from printing the
        // line below and returning 0.
        using (var windows = new TwoWindows()) await windows.Play(rest.Length > 0 ? int.Parse(rest[0]) : 50, rest.Length > 1 ? int.Parse(rest[1]) : 1);
        Console.WriteLine("After every hand both windows have shown the stacks of the server.");
        return 0;
    case ["tables", .. var rest]:
        return await FourTables.Play(rest.Length > 0 ? double.Parse(rest[0]) : 10);
    case ["turns", .. var rest]:
        return await OpenWindows.Play(rest.Length > 0 ? double.Parse(rest[0]) : 30);
    default:
        Console.WriteLine("""
            windows [HANDS] [BOTS]    two people and bots at one table: each window shows the server's stacks after every hand
            tables [MINUTES]          one person at four tables: errors, memory and frames
            turns [MINUTES]           a cash table, a cup, the wheel and blackjack under open windows: turns asked, answered and run out
            """);
        // Differs from the 1 that the other modes return for a failed measurement.
        return 2;
}
