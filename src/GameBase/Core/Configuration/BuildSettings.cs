using System.Text.Json;
using Quillfern.Protocol.Hosting;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Core.Configuration;

/// <summary>
/// Reads which servers a build uses. Without the file <c>environment.json</c> beside the program, the game normally runs its own server on
/// this computer.
/// </summary>
public static class BuildSettings
{
    public const string FILE = "environment.json";

    /// <summary>Reads the settings from the file <see cref="FILE"/> in the given folder. Returns null if there is no such file.</summary>
    /// <exception cref="FormatException">The file can't be used. The message says why.</exception>
    public static BaseConfig? Read(string folder)
    {
        var file = Path.Combine(folder, FILE);
        if (!File.Exists(file)) return null;
        try
        {
            var settings = JsonText.Parse(File.ReadAllBytes(file));
            return new BaseConfig
            {
                IsHost = false,
                EnvironmentType = EnvironmentOf(settings.Text("environment")),
                ApiUrl = AddressOf(settings.Text("api"), ServerPaths.API),
                PingUrl = AddressOf(settings.Text("ping"), ServerPaths.CHECK),
                AppUrl = settings.Text("store"),
            };
        }
        catch (Exception fault) when (fault is JsonException or ArgumentException or InvalidOperationException)
        {
            throw new FormatException($"{file} can't be used: {fault.Message}", fault);
        }
    }

    /// <summary>Returns the environment with this name. Numbers and lists, which <see cref="Enum.Parse(Type, string)"/> accepts, are refused.</summary>
    private static EnvironmentType EnvironmentOf(string name) => Enum.GetNames<EnvironmentType>().Contains(name, StringComparer.OrdinalIgnoreCase)
        ? Enum.Parse<EnvironmentType>(name, ignoreCase: true)
        : throw new ArgumentException($"There is no environment \"{name}\".");

    /// <summary>
    /// Returns the address if it is an https address with the given ending. Others are refused, since log-ins and chips are sent there.
    /// </summary>
    private static string AddressOf(string text, string ending) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps
        && text.EndsWith(ending, StringComparison.Ordinal)
            ? text
            : throw new ArgumentException($"\"{text}\" is no https address that ends in {ending}.");
}
