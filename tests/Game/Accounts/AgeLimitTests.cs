using Quillfern.Game.Accounts.Age.Signals;

namespace Quillfern.Game.Tests.Accounts;

public sealed class AgeLimitTests : StageTest
{
    [Fact]
    public void Age_requests_end_by_time_limit_or_cancellation_and_late_answers_are_ignored()
    {
        var api = new AgeSignalsTests.SilentApi();
        var slow = new GoogleAgeVerification(new AgeSignalsBridge(api), queryTimeout: 0.05);
        var late = Assert.IsType<AgeVerificationTimeoutException>(Ended(slow.VerifyIsAdultAsync()).Exception?.InnerException);
        Assert.Equal("AgeVerification query timed out after 0.05 seconds.", late.Message);
        var (isBlocked, result) = ResultOf(slow.VerifyShouldBlockUserAsync());
        Assert.Equal((false, AgeVerificationStatus.Error), (isBlocked, result.Status));
        api.Answer?.Invoke(new(0, 18));

        using var caller = new CancellationTokenSource();
        var asked = new GoogleAgeVerification(new AgeSignalsBridge(api)).VerifyIsAdultAsync(caller.Token);
        caller.Cancel();
        api.Answer?.Invoke(new(0, 18));
        Assert.True(Ended(asked).IsCanceled);

        var editor = new EditorAgeVerification(PredefinedScenarios.ByName["LongDelay"], eligibleTimeout: 0.05);
        Assert.IsType<AgeVerificationTimeoutException>(ResultOf(editor.VerifyShouldBlockUserAsync()).Result.NativeException);
    }

    private T ResultOf<T>(Task<T> answer) => Ended(answer).Result;

    private Task<T> Ended<T>(Task<T> answer)
    {
        Until(() => answer.IsCompleted, "the end of the request", 1);
        return answer;
    }
}
