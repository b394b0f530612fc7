using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>Asks for the player's league and rank.</summary>
public sealed class GetLeague : HttpRequest<LeagueResult>
{
    public override string Path => "user/get-league";
    public override Delivery Delivery => Delivery.Renewal;
}

/// <summary>The player's league and rank. The player's part of the game data and profiles have the same members.</summary>
public sealed class LeagueResult : HttpResult
{
    public UserLeague? League;
    public UnrankedData? Unranked;

    public override string Name => "GetLeague";

    protected override void Fields(JsonKeys keys)
    {
        League = keys.Record("league", League);
        Unranked = keys.Record("unranked", Unranked);
    }
}
