// Plays through faults of the connection. Without arguments, it lists what it can play:
//   dotnet run --project bench/Weather -c Release
using System.Globalization;
using Quillfern.Weather;

// Makes numbers such as 0.5 parse and print with a point, whatever the system's language. The
// processes that Storms starts pass through here too.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
// The number of arguments counts: "patience" and "truth" take none, so "patience 5" leads to the
// help. "storm" needs exactly three and is how Storms.PlayAll starts a process for a single fault;
// the help doesn't list it. The result of the chosen play goes through DataFolder.Leave to become
// the exit code.
return DataFolder.Leave(args switch
{
    ["clicks", .. var rest] => await Clicks.Play(rest),
    ["gale", .. var rest] => await Gale.Play(rest),
    ["storms", .. var rest] => await Storms.PlayAll(rest),
    ["sleep", .. var rest] => await Sleep.Play(rest),
    ["kills", .. var rest] => await Kills.Play(rest),
    ["restarts", .. var rest] => await Restarts.Play(rest),
    ["patience"] => await Patience.Play(),
    ["truth"] => Truth.Play(),
    ["losses", .. var rest] => Losses.Play(rest),
    ["storm", var fault, var moment, var seconds] => Storms.Play(fault, moment, seconds),
    _ => Help(),
});

static int Help()
{
    Console.WriteLine("""
        clicks [MINUTES] [SEED]   presses at random whatever can be pressed
        gale [MINUTES] [SEED]     the same while the line has one fault after the other
        storms [SECONDS]          every fault of the line at every moment, for so long
        kills [TIMES]             kills the game at any moment and starts it again
        restarts [SECONDS]        restarts, a log-out, and a server that is gone for so long
        patience                  an answer that never comes, and a server that comes half a minute late
        truth                     loses all that a table tells, and compares the game with the server's ledger
        losses [HOW] [NAME]       loses each request, answer and message from the lobby once: all, or "late", "cut" or "told" ones
        sleep [MINUTES]           stops the process at a table and lets it go on
        """);
    // Not 0, so a script with a mistyped name doesn't take the help for a success.
    return 2;
}
