using System.Globalization;
using System.Runtime.InteropServices;
using Quillfern.Engine;
using Quillfern.Game.Accounts.Providers;
using Quillfern.Game.Bridges.Push;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Start;

/// <summary>Requests about the player: log-in and data.</summary>
public static class UserService
{
    /// <summary>Time limit for the request of the game's data, which takes long on a slow connection.</summary>
    private static readonly TimeSpan m_GameDataLimit = TimeSpan.FromSeconds(300);

    private static ExternalCommunicationManager Line => ExternalCommunicationManager.Instance;

    /// <summary>Logs the player in. If the server doesn't know a guest's secret, it creates an account for them.</summary>
    public static Task<Reply<LoggedIn>> DoLogin(ProviderProof proof, Protocol.Accounts.Consent? consent) => Line.Ask(new LogIn
    {
        ProviderToken = proof.Token,
        Provider = proof.Name,
        StartsOver = proof.StartsOver,
        IsWritten = proof.IsWritten,
        PushDeviceId = PushNotificationManager.Instance.PushToken,
        AttributionId = UserManager.Instance.Attribution.Id,
        AttributionVersion = UserManager.Instance.Attribution.Version,
        ExtraData = proof.ExtraData,
        Friends = proof.Friends,
        Country = MachineCulture.Country ?? "",
        Language = LanguageManager.Instance.CurrentLanguageCode,
        SystemVersion = RuntimeInformation.OSDescription,
        GameVersion = ApplicationManager.Instance.Config.BuildVersion,
        UtcOffset = (int)TimeZoneInfo.Local.GetUtcOffset(Stage.Current.Host.Time.GetUtcNow()).TotalMinutes,
        Consent = consent,
    });

    public static Task<Reply<GameDataResult>> GetGeneralGameData(string language, TimeSpan? limit = null, Delivery? delivery = null) =>
        Line.Ask(new GetGameData { Language = language, DeviceLanguage = DeviceLanguage }, limit ?? m_GameDataLimit, delivery);

    /// <summary>The English name of the system's language. <c>Unknown</c> if the system names none.</summary>
    private static string DeviceLanguage =>
        CultureInfo.InstalledUICulture is { Name.Length: > 0 } culture ? culture.EnglishName.Split(' ')[0] : "Unknown";
}
