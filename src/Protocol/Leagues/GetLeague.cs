using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Leagues;

/// <summary>Asks for the player's league and rank.</summary>
public sealed class GetLeague : HttpRequest<LeagueResult>
{
    public override string Path => "user/get-league";
    public override Delivery Delivery => Delivery.Renewal;
}

/// <summary>The player's league and rank.</summary>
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

/// <summary>The part of the game data or of a profile about the player's league and rank. It has the members of the answer.</summary>
public sealed class LeagueOfPlayer : HttpRecord
{
    public LeagueResult Result = new();

    protected override void Fields(JsonKeys keys) => keys.Inside(OwnPlayer.KEY, user => Result = user.Among(Result));
}
