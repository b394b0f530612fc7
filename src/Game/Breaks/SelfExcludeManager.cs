using System.Globalization;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Breaks;

namespace Quillfern.Game.Breaks;

/// <summary>
/// Keeps players from playing while they take a break from the game. A separate service knows the breaks of all players. If the service
/// doesn't answer, its last answer about the player is used; without one, the player may play.
/// </summary>
public sealed class SelfExcludeManager : PlayerManager<SelfExcludeManager>
{
    private const string NO_END = "no end";
    private const float LONGEST_WAIT_FOR_TOKEN = 10;

    private readonly SelfExclusionOneRequestHandler m_OneRequestHandler = new();
    private readonly Busy m_Opening = new();

    private static DataPairManager Pairs => DataPairManager.Instance;
    private static string CacheKey => "SELF_EXCLUSION_CACHE_" + (ApplicationManager.Instance.Config.Release ? "PROD" : "TEST");

    /// <summary>Whether there is a web page on which the player can begin a break.</summary>
    public static bool IsOffered => Pairs.GetBool(BreakSettings.IS_OFFERED) && RedirectUrl is not null;

    private static Uri? StatusUrl => AddressOf(Pairs.GetString(BreakSettings.STATUS_PAGE, removeBackslash: true));

    /// <summary>Address of the web page on which the player can begin a break, with their id. Null if there is no such page.</summary>
    private static Uri? RedirectUrl
    {
        get
        {
            var page = Pairs.GetString(BreakSettings.PAGE, removeBackslash: true);
            var user = UserManager.Instance.Information.UserID.ToString(CultureInfo.InvariantCulture);
            if (page.Length == 0) return null;
            return AddressOf(page.Contains("user_id", StringComparison.Ordinal)
                ? page.Replace("{0}", user, StringComparison.Ordinal) : $"{page}&user_id={user}");
        }
    }

    /// <summary>
    /// Asks the service whether the player takes a break, and shows the popup about it if they do. Called after each log-in, and before
    /// another guest of this device can play. Returns whether the log-in must end here, because of a break or because this manager has
    /// ended in the meantime.
    /// </summary>
    public async Task<bool> CheckSelfExclusion()
    {
        if (!Pairs.GetBool(BreakSettings.IS_OFFERED) || StatusUrl is not { } address) return false;
        try
        {
            Save(await Ask(address));
        }
        catch (SelfExclusionException fault)
        {
            Log.Warning($"Check self exclusion failed: {fault.Message}");
            APIManager.Instance.ReportAPIAction(APIActionList.SELF_EXCLUSION, "GetSelfExclusionState_Failed");
        }
        catch (OperationCanceledException)
        {
            return true;
        }
        var isExcluded = IsExcluded(out _);
        if (isExcluded) ShowSelfExcludePopup();
        else UserEvents.OnBreakKnown.Raise(false);
        return isExcluded;
    }

    /// <summary>
    /// Reports that the player takes a break, so that they get no reminders to play. Shows when the break ends, if that is known.
    /// </summary>
    public static void ShowSelfExcludePopup()
    {
        UserEvents.OnBreakKnown.Raise(true);
        IsExcluded(out var until);
        PopupManager.Instance.Show(new Break(until));
    }

    /// <summary>Opens the web page on which the player can begin a break.</summary>
    public async void SelfExclude()
    {
        if (!IsOffered || m_Opening.IsOn) return;
        // The key is always requested again: an earlier one may have expired, and is invalid if the server has restarted.
        var credentials = await m_Opening.During(Prove);
        // A player who has logged out in the meantime doesn't expect a page any more.
        if (IsDestroyed || ApplicationManager.Instance.Restarting || RedirectUrl is not { } page) return;
        var address = $"{page}&lang={LanguageManager.Instance.CurrentLanguageCode}";
        ApplicationManager.Instance.OpenUrl(credentials is null ? address : $"{address}&key={Uri.EscapeDataString(credentials.Token)}");
    }

    protected override void OnCreate() => ExternalCommunicationManager.Instance.Listen<BreakBegun>(Enter);

    protected override void OnDestroy() => m_OneRequestHandler.Dispose();

    /// <summary>
    /// Handles the server's message that the player has begun a break in their browser. The game restarts, and the log-in then keeps them
    /// out.
    /// </summary>
    private async void Enter(BreakBegun begun)
    {
        var known = SaveAndLoadProxy.Instance.Load(CacheKey);
        // The break is saved first, so that the next log-in knows about it even if the service doesn't answer.
        Save(new BreakStatus { Status = BreakStatus.BANNED, Until = begun.Until });
        if (SaveAndLoadProxy.Instance.Load(CacheKey) == known) return;
        await GamesController.Instance.GetUp();
        if (!IsDestroyed) ApplicationManager.Instance.RestartGame();
    }

    private async Task<BreakStatus> Ask(Uri address)
    {
        var asked = Prove();
        await Task.WhenAny(asked, Waits.WaitForSeconds(LONGEST_WAIT_FOR_TOKEN, DestroyToken));
        if (IsDestroyed) throw new OperationCanceledException();
        var credentials = asked.IsCompletedSuccessfully ? asked.Result : null;
        return await m_OneRequestHandler.CheckExclusion(address, credentials ?? throw new SelfExclusionException("There is no token.", 0), DestroyToken);
    }

    /// <summary>
    /// Requests the key that proves to the service and its web page who the player is. Null if the server hasn't sent one. Callers have to
    /// wait for the key: without it, the service doesn't answer, and no break can begin.
    /// </summary>
    private static async Task<CredentialsResult?> Prove()
    {
        var (platform, client) = ClientInfo;
        var reply = await ExternalCommunicationManager.Instance.Ask(new GetCredentials { Platform = platform, ClientType = client });
        if (!reply.IsResult(out var credentials)) return null;
        Log.KeepSecret(credentials.Token);
        return credentials;
    }

    private static (string Platform, int Type) ClientInfo => ApplicationManager.Instance.Config.BuildPlatform switch
    {
        BuildPlatform.IOS => ("Apple", 10100),
        BuildPlatform.Steam => ("Windows 10", 10401),
        BuildPlatform.MicrosoftStore => ("Windows 10", 10403),
        BuildPlatform.WebGL => ("Web", 10500),
        _ => ("Google", 10202),
    };

    /// <summary>Saves the service's answer for the current player on this device.</summary>
    private static void Save(BreakStatus status)
    {
        var isBanned = status.Status.Equals(BreakStatus.BANNED, StringComparison.OrdinalIgnoreCase);
        SaveAndLoadProxy.Instance.Save(CacheKey, !isBanned ? "" : status.Until > 0 ? status.Until.ToString(CultureInfo.InvariantCulture) : NO_END);
    }

    /// <summary>
    /// Whether the player takes a break, according to the service's last answer. The break of one guest applies to all guests of this
    /// device, since nothing proves which of them is playing.
    /// </summary>
    /// <param name="until">The end of the longest break in server seconds; 0 if unknown.</param>
    private static bool IsExcluded(out long until)
    {
        until = 0;
        var players = Session.Instance.LoginType == LoginType.Guest ? DeviceGuests.All.Select(static guest => (long)guest.Player) : [];
        foreach (var player in players.Prepend(UserManager.Instance.Information.UserID))
        {
            var kept = SaveAndLoadProxy.Instance.Plain.Get($"{CacheKey}_{player}", "");
            if (kept == NO_END)
            {
                until = 0;
                return true;
            }
            if (long.TryParse(kept, NumberStyles.None, CultureInfo.InvariantCulture, out var end)) until = Math.Max(until, end);
        }
        if (until <= TimeManager.Instance.GetLongServerTimeSeconds()) until = 0;
        return until > 0;
    }

    /// <summary>Returns null if the text isn't a web address.</summary>
    private static Uri? AddressOf(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp)
            ? address : null;
}
