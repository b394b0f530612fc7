using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;
using Quillfern.Server.Core;
using Quillfern.Server.Http;

namespace Quillfern.Server.Accounts;

/// <summary>The commands for the log-in, the player's own data and the heartbeat.</summary>
public sealed class AccountCommands(
    AccountStore accounts, Purse purse, Statistics statistics, Admission admission,
    Func<int, IReadOnlyList<OpenTable>> seatsOf, Func<int, IReadOnlyList<string>> takeLostSeats, FeatureSet features)
{
    /// <summary>Ways to log in that need a password or another service instead of the device's secret.</summary>
    private static readonly string[] m_OfServices =
        [EmailCredentials.PROVIDER, ProviderNames.FACEBOOK, ProviderNames.APPLE, ProviderNames.STEAM, ProviderNames.WEB];

    public void AddTo(Commands commands)
    {
        commands[new LogIn().Path] = new(LogIn, IsOpen: true, IsLogIn: true);
        commands[Consent.PATH] = new(SetConsent);
        commands[new GetGameData().Path] = new(TellGameData);
        commands[Heartbeat.PATH] = new(ConfirmToken, IsOpen: true);
        commands.On<SaveSeenLevel, SeenLevelSaved>((call, request) =>
        {
            accounts.SaveSeenLevel(call.PlayerId, request.Level);
            return new();
        });
        commands.On<CatchUp, CaughtUp>((call, _) =>
        {
            call.TellsBank = true;
            features.Each(feature => feature.CatchUp(call));
            return new() { Tables = seatsOf(call.Player.Id) };
        });
    }

    /// <summary>Logs in a guest by the secret of their device. Creates an account if the secret is new.</summary>
    private Result LogIn(CommandCall call)
    {
        var request = HttpRecord.Read<LogIn>(call.Body);
        // Passwords and the tokens of other services must not be stored like the secret of a device.
        if (m_OfServices.Contains(request.Provider)) throw Refusal.Unreadable("This way to log in isn't known here.");
        if (request.ProviderToken.Length < Secret.LEAST_LENGTH) throw Refusal.Unreadable("The log-in has no proper secret.");
        return accounts.OfSecret(request.ProviderToken) is { } known
            ? admission.Admit(known.Id, request)
            : admission.Admit(accounts.Create(request.ProviderToken, request.Language), request, isNew: true);
    }

    private Result? SetConsent(CommandCall call)
    {
        // Stores only the choices themselves, whatever else the client sends.
        accounts.KeepConsent(call.Player.Id, JsonText.Print(HttpRecord.Read<Consent>(call.Body).ToJson()));
        return null;
    }

    private static Result ConfirmToken(CommandCall call)
    {
        call.TellsBank = call.HasPlayer;
        return new("Heartbeat", []);
    }

    private Result TellGameData(CommandCall call)
    {
        call.TellsBank = true;
        var player = call.Player;
        var balance = purse.Of(player.Id);
        statistics.Add(player.Id, Statistics.LOGINS);
        var data = new GameDataResult
        {
            Player = new()
            {
                Nickname = player.Nickname,
                Level = player.Level,
                ToldLevel = accounts.ToldLevelOf(player.Id),
                Xp = player.Xp,
                Chips = balance.Chips,
                BoardMoney = balance.BoardMoney,
                CreatedAt = player.CreatedAt,
                Country = accounts.CountryOf(player.Id),
            },
            Levels = Levels.All,
            Tables = seatsOf(player.Id),
            LostSeats = takeLostSeats(player.Id),
            Statistics = statistics.AllOf(player.Id),
            GameStatistics = statistics.GameOf(player.Id),
        };
        var result = Result.Of(data);
        features.Each(feature => feature.AddGameData(player, result.Fields));
        return result;
    }
}
