using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Breaks;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Social;

namespace Quillfern.Server.Breaks;

/// <summary>
/// Breaks that players take from the game, and that nobody can shorten. Clients treat breaks like an outside service: the pages have an
/// address of their own, and a token proves whose break it is.
/// </summary>
public sealed class BreaksFeature(Services services) : Feature
{
    private const long TOKEN_SECONDS = SecondsIn.DAY;

    private readonly byte[] m_Key = RandomNumberGenerator.GetBytes(32);
    private readonly string m_AppKey = Secret.Create();

    public override string Name => "breaks";

    public override IReadOnlyList<string> Storage =>
    [
        "CREATE TABLE rest (account INTEGER PRIMARY KEY REFERENCES account (id), until INTEGER NOT NULL) STRICT",
        "ALTER TABLE rest ADD COLUMN begun_at INTEGER NOT NULL DEFAULT 0",
    ];

    public override IEnumerable<IPage> Pages => [new BreakPage(this), new StatusPage(this)];

    public override void AddTo(Commands commands) =>
        commands.On<GetCredentials, CredentialsResult>((call, _) => new()
        {
            Token = Sign(call.Player.Id, services.Clock.Seconds + TOKEN_SECONDS),
            AppKey = m_AppKey,
        });

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        dataPairs[BreakSettings.IS_OFFERED] = "true";
        // Clients may use this address as a format, in which the braces of other placeholders would be a mistake. So it has only this one.
        dataPairs[BreakSettings.PAGE] = $"{services.Pages()}{BreakPage.PATH[1..]}?user_id={{0}}";
        dataPairs[BreakSettings.STATUS_PAGE] = $"{services.Pages()}{StatusPage.PATH[1..]}";
    }

    public override void CatchUp(CommandCall call)
    {
        if (EndOf(call.PlayerId) is > 0 and var end) call.Others.Add(Result.Of(new BreakBegun { Until = end }));
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "rest") return null;
        Begin(order.Int("userId"), order.Long("seconds"));
        return [];
    }

    internal long Now => services.Clock.Seconds;

    /// <summary>Returns when the player's break ends, in server seconds; 0 if they may play.</summary>
    public long EndOf(int player)
    {
        // If the server's clock has been set back since the break began, the break begins again now, with the length that the player has
        // chosen.
        services.Database.Execute($"UPDATE rest SET until = until - begun_at + {Now}, begun_at = {Now} WHERE account = {player} AND begun_at > {Now}");
        return services.Database.Number($"SELECT until FROM rest WHERE account = {player} AND until > {Now}");
    }

    /// <summary>Begins a break, unless the player already has a break that ends later.</summary>
    internal void Begin(int player, long seconds)
    {
        if (EndOf(player) >= Now + seconds) return;
        services.Database.Execute($"INSERT OR REPLACE INTO rest (account, until, begun_at) VALUES ({player}, {Now + seconds}, {Now})");
        services.Get<SocialFeature>()?.AskToReload(player);
    }

    /// <summary>Returns the player to whom a token belongs; 0 if the token isn't valid or has expired.</summary>
    internal int PlayerOf(string token) =>
        token.Split('.') is [var id, var end, _]
        && int.TryParse(id, CultureInfo.InvariantCulture, out var player)
        && long.TryParse(end, CultureInfo.InvariantCulture, out var until)
        && until > services.Clock.Seconds
        && CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(Sign(player, until)), Encoding.UTF8.GetBytes(token)) ? player : 0;

    private string Sign(int player, long until)
    {
        var text = string.Create(CultureInfo.InvariantCulture, $"{player}.{until}");
        return $"{text}.{Convert.ToHexStringLower(HMACSHA256.HashData(m_Key, Encoding.ASCII.GetBytes(text)))}";
    }
}
