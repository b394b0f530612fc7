using System.Text.RegularExpressions;

namespace Quillfern.Server.Tests.Support;

/// <summary>A browser on this computer that reads the server's pages.</summary>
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

    /// <summary>Enters a new password, twice, in the form that has these other fields.</summary>
    public Task<string> SetPassword(string page, string password, params (string Key, string Value)[] fields) =>
        Post(page, [.. fields, ("password", password), ("again", password)]);

    /// <summary>Requests a letter for an address. Returns its link to a new password; empty if the letter can't be opened yet.</summary>
    public async Task<string> LetterTo(string page, string address)
    {
        var text = await Post(page, ("email", address));
        Assert.Contains("Your letter", text, StringComparison.Ordinal);
        return Letter().Match(text).Groups[1].Value;
    }

    [GeneratedRegex("letter=(\\w+)")]
    private static partial Regex Letter();
}
