using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Accounts;

/// <summary>Log-in, the player's own data, and the sign of life.</summary>
public sealed class AccountCommands(AccountStore accounts, Statistics statistics, PlayerDays days, Func<int, IReadOnlyList<OpenTable>> seatsOf, FeatureSet features)
{
    public void AddTo(Commands commands)
    {
        commands.On<LogIn, LoggedIn>(LogIn, isOpen: true, isLogIn: true);
        commands["user/set-gdpr"] = new(SetConsent);
        commands[new GetGameData().Path] = new(TellGameData);
        commands["heartbeat/heartbeat"] = new(Heartbeat, IsOpen: true);
    }

    private LoggedIn LogIn(CommandCall call, LogIn request)
    {
        if (request.ProviderToken.Length < Secret.LEAST_LENGTH) throw Refusal.Unreadable("The log-in has no proper secret.");
        var (account, token, isNew) = accounts.LogIn(request.ProviderToken, request.Consent is { } consent ? JsonText.Print(consent.ToJson()) : "");
        days.Begin(account.Id, request.UtcOffset);
        return new() { UserId = account.Id, Token = token, IsNew = isNew };
    }

    private Result? SetConsent(CommandCall call)
    {
        // Only the choices themselves, whatever else the client sends.
        accounts.KeepConsent(call.Player.Id, JsonText.Print(HttpRecord.Read<Consent>(call.Body).ToJson()));
        return null;
    }

    private static Result Heartbeat(CommandCall call)
    {
        call.TellsBank = call.HasPlayer;
        return new("Heartbeat", []);
    }

    private Result TellGameData(CommandCall call)
    {
        call.TellsBank = true;
        var player = call.Player;
        var data = new GameDataTold
        {
            Player = new() { Nickname = player.Nickname, Level = player.Level, Xp = player.Xp, CreatedAt = player.CreatedAt },
            Levels = Levels.All,
            Tables = seatsOf(player.Id),
            Statistics = statistics.Of(player.Id),
        };
        var told = Result.Of(data);
        features.Each(feature => feature.Tell(player, told.Fields));
        return told;
    }
}
