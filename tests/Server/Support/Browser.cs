using System.Text.RegularExpressions;

namespace Quillfern.Server.Tests.Support;

/// <summary>Somebody who sits at this computer and reads the server's pages.</summary>
internal sealed partial class Browser : IDisposable
{
    public HttpClient Http { get; } = new();

    public void Dispose() => Http.Dispose();

    public async Task<string> Post(string page, params (string Key, string Value)[] fields)
    {
        using var form = new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Key, field.Value)));
        using var answer = await Http.PostAsync(page, form);
        return await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync();
    }

    /// <summary>What opens the letter to a new password; empty while it is closed.</summary>
    public async Task<string> LetterTo(string page, string address)
    {
        var text = await Post(page, ("email", address));
        Assert.Contains("Your letter", text, StringComparison.Ordinal);
        return Letter().Match(text).Groups[1].Value;
    }

    [GeneratedRegex("letter=(\\w+)")]
    private static partial Regex Letter();
}
