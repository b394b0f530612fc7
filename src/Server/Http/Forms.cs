using Microsoft.AspNetCore.Http.Features;

namespace Quillfern.Server.Http;

/// <summary>Reads the forms that clients and browsers post.</summary>
internal static class Forms
{
    private static readonly FormOptions m_Options = new() { ValueCountLimit = 8, KeyLengthLimit = 64 };

    /// <summary>Returns the posted form. If it can't be read, the result is null and the status of the answer is set.</summary>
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
