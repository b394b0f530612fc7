// A player who knows nobody comes for two evenings of an hour each, with the server's clock moved, and founds a club on the first. Prints
// whether they have made friends, were invited to a table, and have members in their club:
//   dotnet run --project bench/Village -c Release [RUNS]
using Quillfern.Neighbours;
using Quillfern.Shared.Players;

const int MINUTES = 60;
var runs = args.Length > 0 ? int.Parse(args[0]) : 5;
var good = 0;
for (var run = 1; run <= runs; run++)
{
    using var server = new ServerProcess();
    await server.Start();
    await server.Switch("""{"switch":"bots","delay":0,"pauses":false}""");
    using var player = await Newcomer.Come(server);
    await player.Found();
    await player.Spend(MINUTES);
    player.Leave();
    await server.Switch("""{"switch":"clock","forwardSeconds":79200}""");
    await player.ComeBack();
    await player.Spend(MINUTES);
    var isGood = player is { Requests: > 0, Calls: > 0, Visits: > 0, Applicants: > 0, Guests: > 0 } && await player.CountVillagersInClub() >= 3;
    if (isGood) good++;
    Console.WriteLine(
        $"{(isGood ? "  " : "! ")}run {run}: {player.Requests} asked for friendship, {player.Calls} calls to a table, {player.Visits} friends joined there; "
        + $"{await player.CountVillagersInClub()} villagers in the club, {player.Applicants} had asked, {player.Guests} were invited");
    foreach (var error in server.ErrorsInLog.Take(5)) Console.WriteLine(error);
}
return good == runs ? 0 : 1;
