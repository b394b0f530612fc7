using System.Globalization;

namespace Quillfern.Game.Accounts.Age.Signals;

public class AmazonAgeVerificationException(string message) : AgeVerificationNativeException(message);
public sealed class AmazonAppNotOwnedException() : AmazonAgeVerificationException("App Not Owned");
public sealed class InternalTransientErrorException() : AmazonAgeVerificationException("Internal Transient Error");
public sealed class AmazonInternalErrorException() : AmazonAgeVerificationException("Internal Error");
public sealed class FeatureNotSupportedException() : AmazonAgeVerificationException("API not enabled by amazon");
public sealed class NoUserDataFoundException(string message) : AmazonAgeVerificationException(message);

public enum UserAgeDataUserStatus
{
    Verified,
    Supervised,
    Unknown,
    ConsentNotGranted,
}

public sealed record UserAgeDataResponse(
    string? UserId,
    UserAgeDataUserStatus? UserStatus,
    int? AgeLower = null,
    int? AgeUpper = null,
    DateTime? MostRecentApprovalDate = null);

public interface IUserAgeDataBridge
{
    Task<UserAgeDataResponse> GetUserAgeDataAsync(CancellationToken cancelled);
}

/// <summary>Reads the age range that the device has stored about its user.</summary>
public sealed class AmazonAgeVerification(IUserAgeDataBridge? bridge = null, double? queryTimeout = null)
    : OneAnswer<UserAgeDataResponse>((bridge ?? new UserAgeDataBridge()).GetUserAgeDataAsync, queryTimeout)
{
    protected override bool KnowsPlayer(UserAgeDataResponse answer) => answer.UserStatus is not null;

    protected override AgeVerificationResult Map(UserAgeDataResponse answer) => new(answer.UserStatus switch
    {
        UserAgeDataUserStatus.Verified => AgeVerificationStatus.VerifiedAdult,
        UserAgeDataUserStatus.Supervised or UserAgeDataUserStatus.ConsentNotGranted => AgeVerificationStatus.VerifiedMinor,
        UserAgeDataUserStatus.Unknown => AgeVerificationStatus.VerificationRequired,
        _ => AgeVerificationStatus.EligibleAgeUnknown,
    }, answer.AgeLower, answer.AgeUpper)
    { Raw = answer };
}

/// <summary>The device's database of its users. A query blocks the calling thread.</summary>
public interface IUserAgeDataProvider
{
    /// <summary>Returns the values of the only row, by column name. Null if there is no table, empty if there is no row.</summary>
    IReadOnlyDictionary<string, object?>? Query(CancellationToken cancelled);
}

public sealed class UserAgeDataBridge(IUserAgeDataProvider? provider = null) : IUserAgeDataBridge
{
    public Task<UserAgeDataResponse> GetUserAgeDataAsync(CancellationToken cancelled)
    {
        if (provider is null) throw new AgeVerificationInvalidOperationException("AgeRangeService is only available on Amazon Android device builds.");
        return Task.Run(() => QueryUserAgeData(provider, cancelled), CancellationToken.None).WaitAsync(cancelled);
    }

    private static UserAgeDataResponse QueryUserAgeData(IUserAgeDataProvider provider, CancellationToken cancelled)
    {
        try
        {
            var row = provider.Query(cancelled) ?? throw new NoUserDataFoundException("No user data available (cursor is null)");
            if (row.Count == 0) throw new NoUserDataFoundException("No user data available (cursor is empty)");
            ThrowIfResponseIsNotSuccess(row.GetValueOrDefault("responseStatus") as string);
            return new(
                row.GetValueOrDefault("userId") as string,
                GetUserStatusFromString(row.GetValueOrDefault("userStatus") as string),
                row.GetValueOrDefault("ageLower") as int?,
                row.GetValueOrDefault("ageUpper") as int?,
                ParseIso8601Nullable(row.GetValueOrDefault("mostRecentApprovalDate") as string));
        }
        catch (Exception fault) when (fault is not (AmazonAgeVerificationException or OperationCanceledException))
        {
            throw new AgeVerificationInvalidOperationException("UserAgeData call failed", fault);
        }
    }

    private static void ThrowIfResponseIsNotSuccess(string? responseStatus)
    {
        if (responseStatus == "SUCCESS") return;
        throw responseStatus switch
        {
            "APP_NOT_OWNED" => new AmazonAppNotOwnedException(),
            "INTERNAL_TRANSIENT_ERROR" => new InternalTransientErrorException(),
            "INTERNAL_ERROR" => new AmazonInternalErrorException(),
            "FEATURE_NOT_SUPPORTED" => new FeatureNotSupportedException(),
            _ => new ArgumentOutOfRangeException(nameof(responseStatus), responseStatus, null),
        };
    }

    private static UserAgeDataUserStatus? GetUserStatusFromString(string? status) => status switch
    {
        "VERIFIED" => UserAgeDataUserStatus.Verified,
        "SUPERVISED" => UserAgeDataUserStatus.Supervised,
        "UNKNOWN" => UserAgeDataUserStatus.Unknown,
        "CONSENT_NOT_GRANTED" => UserAgeDataUserStatus.ConsentNotGranted,
        _ => null,
    };

    private static DateTime? ParseIso8601Nullable(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var date) ? date : null;
}
