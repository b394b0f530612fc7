using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Breaks;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Breaks;

/// <param name="responseCode">The HTTP status; 0 if there was no answer.</param>
public sealed class SelfExclusionException(string message, int responseCode) : Exception(message)
{
    public int ResponseCode => responseCode;
}

/// <summary>
/// Asks the service that knows the breaks of all players. It may run apart from the game server, and may be slow or unavailable.
/// </summary>
public sealed class SelfExclusionOneRequestHandler : IDisposable
{
    private const int MAX_RETRIES = 3;
    private const int RETRY_DELAY = 2;

    private static readonly int[] m_RetryErrorCodes = [408, 429, 500, 502, 503, 504];
    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(3);

    private readonly TimeProvider m_Time = Stage.Current.Host.Time;
    private readonly HttpClient m_Http =
        new(new SocketsHttpHandler { AllowAutoRedirect = false, Proxy = new OutsideProxy() }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <exception cref="SelfExclusionException">The service has refused, or hasn't sent a usable answer after all attempts.</exception>
    public async Task<BreakStatus> CheckExclusion(Uri address, CredentialsResult credentials, CancellationToken cancelled)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return await Task.Run(() => SendPostRequest(address, credentials, cancelled), cancelled);
            }
            catch (SelfExclusionException fault) when (tries <= MAX_RETRIES && ShouldRetry(fault.ResponseCode))
            {
                Log.Info($"The service for breaks doesn't answer: {fault.ResponseCode}.");
            }
            if (!await Waits.WaitForSeconds(tries * RETRY_DELAY, cancelled)) throw new OperationCanceledException(cancelled);
        }
    }

    public void Dispose() => m_Http.Dispose();

    /// <summary>
    /// Whether the request should be repeated. That helps if there was no answer, or if the service had a temporary problem, but not if it
    /// has refused.
    /// </summary>
    internal static bool ShouldRetry(int status) => status == 0 || m_RetryErrorCodes.Contains(status);

    private async Task<BreakStatus> SendPostRequest(Uri address, CredentialsResult credentials, CancellationToken cancelled)
    {
        using var late = new CancellationTokenSource(m_Limit, m_Time);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancelled, late.Token);
        using var request = new HttpRequestMessage(HttpMethod.Post, address)
        {
            Content = new StringContent(
                JsonText.Print(new BreakQuestion { Token = credentials.Token }.ToJson()),
                Encoding.UTF8,
                new MediaTypeHeaderValue("application/json")),
        };
        request.Headers.TryAddWithoutValidation("Appkey", credentials.AppKey);
        try
        {
            using var answer = await m_Http.SendAsync(request, limit.Token).ConfigureAwait(false);
            if (answer.StatusCode != HttpStatusCode.OK) throw new SelfExclusionException($"{answer.StatusCode}", (int)answer.StatusCode);
            return HttpRecord.Read<BreakStatus>(JsonText.Parse(await answer.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false)));
        }
        catch (JsonException)
        {
            throw new SelfExclusionException("The answer can't be read.", (int)HttpStatusCode.OK);
        }
        catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException && !cancelled.IsCancellationRequested)
        {
            throw new SelfExclusionException(fault.Message, 0);
        }
    }
}
