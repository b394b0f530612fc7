/*
 * Runs the server in a child process that shares an address and a temporary data folder with this
 * object, so that a server started again after a kill finds what the last one stored. Start must
 * come before Switch, since it reads from the server's output the door and the key that Switch
 * posts with. Stored goes past the server and reads its database file, which is how a test learns
 * what survived a kill. Dispose ends the process and deletes the folder.
 */
using System.Diagnostics;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Quillfern.Protocol.Http;
using Quillfern.Server.Accounts;

namespace Quillfern.Shared.Players;

/// <summary>A server that runs in a process of its own, as in the game, and can be killed.</summary>
public sealed class ServerProcess : IDisposable
{
    private Process? m_Process;
    private string m_Door = "";
    private string m_Key = "";

    public string Address { get; } = OwnAddress.New();

    public string Folder { get; } = Directory.CreateTempSubdirectory("quillfern-server-").FullName;

    /// <summary>
    /// Despite the name, warnings count too. The spaces around the words keep out longer words that
    /// contain them.
    /// </summary>
    public IEnumerable<string> ErrorsInLog =>
        File.ReadLines(Path.Combine(Folder, "server.log")).Where(line => line.Contains(" Error ") || line.Contains(" Warning "));

    public Process Process => m_Process ?? throw new InvalidOperationException("The server has not been started.");

    public async Task Start()
    {
        m_Process = Process.Start(new ProcessStartInfo("dotnet")
        {
            ArgumentList = { Path.Combine(AppContext.BaseDirectory, "Quillfern.Server.dll"), "--with-game", "--test", "--address", Address, "--data", Folder },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        });
        // Each line has 60 seconds of its own to arrive. Lines that don't consist of exactly three
        // parts beginning with "server-test" are skipped. If the output ends first, the loop ends
        // with null and the method throws.
        while (await Process.StandardOutput.ReadLineAsync().WaitAsync(TimeSpan.FromSeconds(60)) is { } line)
            if (line.Split(' ') is ["server-test", var address, var key])
            {
                (m_Door, m_Key) = (address, key);
                return;
            }
        throw new InvalidOperationException("The server has not started.");
    }

    /// <returns>The switch's results.</returns>
    public async Task<JsonElement> Switch(string order)
    {
        using var http = new HttpClient();
        http.DefaultRequestHeaders.Add("X-Test-Key", m_Key);
        using var answer = await http.PostAsync(m_Door, new StringContent(order));
        var told = await answer.Content.ReadAsStringAsync();
        return answer.IsSuccessStatusCode ? JsonText.Parse(told) : throw new ArgumentException(told);
    }

    public HttpPlayer NewPlayer() => new(Address, Path.Combine(Folder, "server-cert.pem"));

    public void Kill()
    {
        Process.Kill();
        // Kill only asks for the end. Without the wait, Stored or Dispose could meet files that
        // are still in use.
        Process.WaitForExit();
    }

    /// <summary>
    /// Reads a player's chips, at tables and in the bank, and how many hands they have played. Chips that new levels have paid don't count.
    /// The server must not be running.
    /// </summary>
    public (long Chips, long Hands) Stored(int player)
    {
        // Without pooling, the file is closed along with the connection and doesn't hinder a
        // restart or the deletion of the folder.
        using var connection = new SqliteConnection($"Data Source={Path.Combine(Folder, "server.db")};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        // A sum over no rows is NULL and would make the whole total NULL, hence coalesce.
        command.CommandText = $"""
            SELECT chips
                + coalesce((SELECT sum(chips) FROM seat WHERE account = {player}), 0)
                + coalesce((SELECT sum(chips) FROM open_bet WHERE account = {player}), 0),
                coalesce((SELECT value FROM statistic WHERE account = {player} AND name = 'totalHandsPlayed'), 0), level
            FROM account WHERE id = {player}
            """;
        using var row = command.ExecuteReader();
        row.Read();
        // The account must exist, since without a row there is nothing to read here.
        return (row.GetInt64(0) - Levels.ChipsUpTo(row.GetInt32(2)), row.GetInt64(1));
    }

    public void Dispose()
    {
        if (m_Process is { HasExited: false }) Kill();
        m_Process?.Dispose();
        Directory.Delete(Folder, true);
    }
}
