using Microsoft.AspNetCore.Http.Features;

namespace Quillfern.Server.Http;

/// <summary>Reads what clients and browsers post. Whoever posts rubbish is told so, and nothing else happens.</summary>
internal static class Forms
{
    private static readonly FormOptions m_Options = new() { ValueCountLimit = 8, KeyLengthLimit = 64 };

    /// <summary>Null when it can't be read; the answer has its status then.</summary>
    public static async Task<IFormCollection?> Read(HttpContext context, ILogger log)
    {
        try
        {
            context.Features.Set<IFormFeature>(new FormFeature(context.Request, m_Options));
            return await context.Request.ReadFormAsync(context.RequestAborted);
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or InvalidOperationException)
        {
            log.LogWarning("A request was not taken: {Why}", fault.Message);
            context.Response.StatusCode = (fault as BadHttpRequestException)?.StatusCode ?? StatusCodes.Status400BadRequest;
            return null;
        }
    }
}
