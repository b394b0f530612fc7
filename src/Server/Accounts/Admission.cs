using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Storage;

namespace Quillfern.Server.Accounts;

/// <summary>Logs in a player who has proved who they are, whatever method they have used.</summary>
public sealed class Admission(Database database, AccountStore accounts, PlayerDays days, FeatureSet features)
{
    public Result Admit(int player, LogIn request, bool isNew = false)
    {
        var token = accounts.Open(player);
        if (request.Consent is { } consent) accounts.KeepFirstConsent(player, JsonText.Print(consent.ToJson()));
        if (request.Country is [>= 'a' and <= 'z', >= 'a' and <= 'z']) accounts.KeepCountry(player, request.Country);
        days.Begin(player, request.UtcOffset);
        var loggedIn = new LoggedIn { UserId = player, Token = token, IsNew = isNew, Providers = [] };
        features.Each(feature => feature.Admit(player, loggedIn));
        return Result.Of(loggedIn);
    }

    /// <summary>
    /// Deletes everything about a player. Nobody else ever gets their number. Must only be called when the player is no longer connected.
    /// </summary>
    public void Dismiss(int player) => database.Atomically(() =>
    {
        features.Each(feature => feature.DeletePlayer(player));
        accounts.Delete(player);
    });
}
